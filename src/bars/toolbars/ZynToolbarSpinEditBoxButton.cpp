/*
 * Puts an up-down control beside the edit of a toolbar button and keeps the two together.
 * CreateEdit makes both windows and joins them as buddies; the handlers after it repeat for the
 * arrows what the base class does for the edit, from moving and enabling to teardown. The limits
 * live in the button and not in the window, so they can be set, copied, saved and loaded while
 * there is no window, and the next CreateEdit applies them.
 */
#include "bars/toolbars/ZynToolbarSpinEditBoxButton.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynXmlDocument.h"

IMPLEMENT_SERIAL(CZynToolbarSpinEditBoxButton, CZynToolbarEditBoxButton, 1)

CZynToolbarSpinEditBoxButton::CZynToolbarSpinEditBoxButton(UINT id, int image, int width)
    : CZynToolbarEditBoxButton(id, image, width)
{
}

CZynToolbarSpinEditBoxButton::~CZynToolbarSpinEditBoxButton()
{
    DestroySpin();
}

void CZynToolbarSpinEditBoxButton::DestroySpin()
{
    if (m_wndSpin.GetSafeHwnd())
        m_wndSpin.DestroyWindow();
}

void CZynToolbarSpinEditBoxButton::SetRange(int min, int max)
{
    m_nMin = min;
    m_nMax = max;
    if (m_wndSpin.GetSafeHwnd())
        m_wndSpin.SetRange32(min, max);
}

void CZynToolbarSpinEditBoxButton::GetRange(int& min, int& max) const
{
    min = m_nMin;
    max = m_nMax;
}

// --- The windows

CZynEdit* CZynToolbarSpinEditBoxButton::CreateEdit(CWnd* wndParent, const CRect& rect)
{
    std::unique_ptr<CZynEdit> edit(CZynToolbarEditBoxButton::CreateEdit(wndParent, rect));
    if (!edit)
        return nullptr;
    CZynSpinButtonCtrl* spin = &m_wndSpin;
    // Content for a dialog gets a spin control of its own, so the one on the toolbar keeps its
    // window and its buddy. OnContentDialogClosed frees it.
    if (m_bCreatingContent) {
        m_pDialogSpin = std::make_unique<CZynSpinButtonCtrl>();
        spin = m_pDialogSpin.get();
    } else {
        DestroySpin();
        m_wndSpin.insideEdit = TRUE; // the button frames both
        m_wndSpin.themeBorder = FALSE;
    }
    constexpr DWORD style = WS_CHILD | WS_VISIBLE | UDS_ARROWKEYS | UDS_ALIGNRIGHT | UDS_SETBUDDYINT;
    if (!spin->Create(style, rect, wndParent, m_nID)) {
        // Until release() below, the unique_ptr owns the edit, so the object goes with this
        // return, after its window.
        edit->DestroyWindow();
        return nullptr;
    }
    spin->useTheme = TRUE;
    // With UDS_ALIGNRIGHT this also sets the arrows at the right end of the edit and narrows the
    // edit by their width, so the edit must have its rectangle already.
    spin->SetBuddy(edit.get());
    spin->SetRange32(m_nMin, m_nMax);
    if (!m_bCreatingContent && (IsCustomizing() || IsDisabled()))
        spin->EnableWindow(FALSE);
    return edit.release();
}

void CZynToolbarSpinEditBoxButton::OnChangeParentWnd(CWnd* parent)
{
    const HWND bar = AfxGetSafeHwnd(parent);
    CZynToolbarEditBoxButton::OnChangeParentWnd(parent);
    // Tested after the base call, because only then it is known whether the button still has a
    // window.
    if ((!bar || ::IsWindow(bar)) && !GetHwnd())
        DestroySpin();
}

BOOL CZynToolbarSpinEditBoxButton::OnDpiChanged(UINT oldDpi, UINT newDpi)
{
    if (GetHwnd())
        DestroySpin(); // before its edit goes
    return CZynToolbarEditBoxButton::OnDpiChanged(oldDpi, newDpi);
}

void CZynToolbarSpinEditBoxButton::OnMove()
{
    CZynToolbarEditBoxButton::OnMove();
    if (!m_wndSpin.GetSafeHwnd())
        return;
    if (m_bHiddenByLayout)
        m_wndSpin.ShowWindow(SW_HIDE);
    else if (HasVisibleEdit())
        m_wndSpin.SetBuddy(GetEditCtrl()); // which places it
}

void CZynToolbarSpinEditBoxButton::OnShowEditWindow(BOOL show)
{
    if (!m_wndSpin.GetSafeHwnd())
        return;
    m_wndSpin.ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    m_wndSpin.EnableWindow(!IsCustomizing() && !IsDisabled());
}

void CZynToolbarSpinEditBoxButton::OnHiddenCommandChanged(BOOL visible)
{
    if (!m_wndSpin.GetSafeHwnd())
        return;
    if (visible) {
        CString text;
        GetEditCtrl()->GetWindowText(text);
        GetEditCtrl()->SetWindowText(text); // the arrows go on from there
    } else {
        m_wndSpin.ShowWindow(SW_HIDE);
    }
}

void CZynToolbarSpinEditBoxButton::EnableWindow(BOOL enable)
{
    CZynToolbarEditBoxButton::EnableWindow(enable);
    if (m_wndSpin.GetSafeHwnd())
        m_wndSpin.EnableWindow(enable);
}

BOOL CZynToolbarSpinEditBoxButton::IsOwnerOf(HWND window) const
{
    // Without the test for null, a null handle would match a spin control that has no window,
    // since GetSafeHwnd() gives null then.
    return CZynToolbarEditBoxButton::IsOwnerOf(window) || (window && window == m_wndSpin.GetSafeHwnd());
}

void CZynToolbarSpinEditBoxButton::GetEditBorder(CRect& rect) const
{
    CZynToolbarEditBoxButton::GetEditBorder(rect);
    if (rect.IsRectEmpty() || !m_wndSpin.GetSafeHwnd())
        return;
    CRect spinRect;
    m_wndSpin.GetWindowRect(spinRect);
    m_pWndParent->ScreenToClient(spinRect);
    // The frame takes in the arrows: if they end at 120 in the parent's client area and the border
    // is 2 wide, it ends at 122. An empty rectangle stays empty.
    rect.right = spinRect.right + GetBorderSize().cx;
}

BOOL CZynToolbarSpinEditBoxButton::AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!CZynToolbarEditBoxButton::AddToolTip(bar, tool, tip, text))
        return FALSE;
    CString shownText(text);
    GetCustomToolTipText(shownText);
    // The arrows are a window of their own, so the tip of the edit doesn't cover them.
    if (m_wndSpin.GetSafeHwnd())
        tip->AddTool(&m_wndSpin, shownText);
    return TRUE;
}

// --- Contents

void CZynToolbarSpinEditBoxButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarEditBoxButton::CopyFrom(other);
    if (const auto* source = DYNAMIC_DOWNCAST(CZynToolbarSpinEditBoxButton, const_cast<CZynToolbarButton*>(&other)))
        SetRange(source->m_nMin, source->m_nMax);
}

void CZynToolbarSpinEditBoxButton::Serialize(CArchive& archive)
{
    CZynToolbarEditBoxButton::Serialize(archive);
    if (archive.IsStoring()) {
        archive << m_nMin << m_nMax;
        return;
    }
    archive >> m_nMin >> m_nMax;
    // The fields are read already; this passes them on to a spin control that has its window.
    SetRange(m_nMin, m_nMax);
}

void CZynToolbarSpinEditBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarEditBoxButton::SaveToXML(element);
    // A limit that is left out means none: LoadFromXML puts the same INT_MIN or INT_MAX in its
    // place.
    if (m_nMin != INT_MIN)
        element.SetAttribute(u"minValue", COleVariant(LONG(m_nMin)));
    if (m_nMax != INT_MAX)
        element.SetAttribute(u"maxValue", COleVariant(LONG(m_nMax)));
}

void CZynToolbarSpinEditBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarEditBoxButton::LoadFromXML(element);
    SetRange(element.GetAttributeLong(u"minValue", INT_MIN), element.GetAttributeLong(u"maxValue", INT_MAX));
}
