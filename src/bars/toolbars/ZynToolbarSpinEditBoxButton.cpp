#include "bars/toolbars/ZynToolbarSpinEditBoxButton.h"

#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynXmlDocument.h"

IMPLEMENT_SERIAL(CZynToolbarSpinEditBoxButton, CZynToolbarEditBoxButton, 1)

CZynToolbarSpinEditBoxButton::CZynToolbarSpinEditBoxButton(UINT nID, int nImage, int nWidth)
    : CZynToolbarEditBoxButton(nID, nImage, nWidth)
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

void CZynToolbarSpinEditBoxButton::SetRange(int nMin, int nMax)
{
    m_nMin = nMin;
    m_nMax = nMax;
    if (m_wndSpin.GetSafeHwnd())
        m_wndSpin.SetRange32(nMin, nMax);
}

void CZynToolbarSpinEditBoxButton::GetRange(int& nMin, int& nMax) const
{
    nMin = m_nMin;
    nMax = m_nMax;
}

// --- The windows

CZynEdit* CZynToolbarSpinEditBoxButton::CreateEdit(CWnd* pWndParent, const CRect& rect)
{
    std::unique_ptr<CZynEdit> pEdit(CZynToolbarEditBoxButton::CreateEdit(pWndParent, rect));
    if (!pEdit)
        return nullptr;
    CZynSpinButtonCtrl* pSpin = &m_wndSpin;
    if (m_bCreatingContent) {
        m_pDialogSpin = std::make_unique<CZynSpinButtonCtrl>();
        pSpin = m_pDialogSpin.get();
    } else {
        DestroySpin();
        m_wndSpin.insideEdit = TRUE; // the button frames both
        m_wndSpin.themeBorder = FALSE;
    }
    constexpr DWORD dwStyle = WS_CHILD | WS_VISIBLE | UDS_ARROWKEYS | UDS_ALIGNRIGHT | UDS_SETBUDDYINT;
    if (!pSpin->Create(dwStyle, rect, pWndParent, m_nID)) {
        pEdit->DestroyWindow();
        return nullptr;
    }
    pSpin->useTheme = TRUE;
    pSpin->SetBuddy(pEdit.get());
    pSpin->SetRange32(m_nMin, m_nMax);
    if (!m_bCreatingContent && (IsCustomizing() || IsDisabled()))
        pSpin->EnableWindow(FALSE);
    return pEdit.release();
}

void CZynToolbarSpinEditBoxButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarEditBoxButton::OnChangeParentWnd(parent);
    if (!GetHwnd())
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

void CZynToolbarSpinEditBoxButton::OnShowEditWindow(BOOL bShow)
{
    if (!m_wndSpin.GetSafeHwnd())
        return;
    m_wndSpin.ShowWindow(bShow ? SW_SHOWNOACTIVATE : SW_HIDE);
    m_wndSpin.EnableWindow(!IsCustomizing() && !IsDisabled());
}

void CZynToolbarSpinEditBoxButton::OnHiddenCommandChanged(BOOL visible)
{
    if (!m_wndSpin.GetSafeHwnd())
        return;
    if (visible) {
        CString strText;
        GetEditCtrl()->GetWindowText(strText);
        GetEditCtrl()->SetWindowText(strText); // the arrows go on from there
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
    return CZynToolbarEditBoxButton::IsOwnerOf(window) || (window && window == m_wndSpin.GetSafeHwnd());
}

void CZynToolbarSpinEditBoxButton::GetEditBorder(CRect& rect) const
{
    CZynToolbarEditBoxButton::GetEditBorder(rect);
    if (rect.IsRectEmpty() || !m_wndSpin.GetSafeHwnd())
        return;
    CRect rectSpin;
    m_wndSpin.GetWindowRect(rectSpin);
    m_pWndParent->ScreenToClient(rectSpin);
    rect.right = rectSpin.right + GetBorderSize().cx;
}

BOOL CZynToolbarSpinEditBoxButton::AddToolTip(CWnd* bar, int index, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!CZynToolbarEditBoxButton::AddToolTip(bar, index, tip, text))
        return FALSE;
    CString strText(text);
    GetCustomToolTipText(strText);
    if (m_wndSpin.GetSafeHwnd())
        tip->AddTool(&m_wndSpin, strText);
    return TRUE;
}

// --- Contents

void CZynToolbarSpinEditBoxButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarEditBoxButton::CopyFrom(other);
    if (const auto* pOther = DYNAMIC_DOWNCAST(CZynToolbarSpinEditBoxButton, const_cast<CZynToolbarButton*>(&other)))
        SetRange(pOther->m_nMin, pOther->m_nMax);
}

void CZynToolbarSpinEditBoxButton::Serialize(CArchive& archive)
{
    CZynToolbarEditBoxButton::Serialize(archive);
    if (archive.IsStoring()) {
        archive << m_nMin << m_nMax;
        return;
    }
    archive >> m_nMin >> m_nMax;
    SetRange(m_nMin, m_nMax);
}

void CZynToolbarSpinEditBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarEditBoxButton::SaveToXML(element);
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
