/*
 * Puts a text field on a toolbar button and keeps its text the same in the other buttons of the
 * command. m_strContents carries the text whenever there is no window, so it is read from the edit
 * before the window is destroyed. Typing raises EN_UPDATE; NotifyCommand then takes the text and
 * passes it on through SetContents, which stops at a button that already has it. On the bar the
 * window is a CZynToolbarEditCtrl, which reports focus and mouse to its button through m_button.
 * The dialog gets a plain CZynEdit from the same CreateEdit, and its text returns through
 * ApplyContentResult.
 */
#include "bars/toolbars/ZynToolbarEditBoxButton.h"

#include <algorithm>
#include <utility>

#include "app/ZynContextMenuManager.h"
#include "app/ZynWorkspace.h"
#include "bars/toolbars/MenuKeys.h"
#include "bars/toolbars/ZynToolBar.h"
#include "core/ZynAccessible.h"
#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "core/ZynWindowGuard.h"
#include "core/ZynXmlDocument.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynToolbarEditBoxButton, CZynToolbarButton, 1)

namespace
{

constexpr int DefaultWidth = 150;

int GetDefaultWidth()
{
    // Otherwise it is scaled whenever it is used.
    return CZynToolbarButton::m_bNormalizeDpi ? DefaultWidth : CZynCommonTools::ScaleByDpi(DefaultWidth, nullptr);
}

}

CZynToolbarEditBoxButton::CZynToolbarEditBoxButton() : m_nWidth(GetDefaultWidth()) {}

// A width of 0 stands for the default width.
CZynToolbarEditBoxButton::CZynToolbarEditBoxButton(UINT id, int image, int width)
    : CZynToolbarButton(id, image), m_nWidth(width ? width : GetDefaultWidth())
{
}

CZynToolbarEditBoxButton::~CZynToolbarEditBoxButton()
{
    DestroyEdit();
}

int CZynToolbarEditBoxButton::ScaleByParent(int value) const
{
    return CZynCommonTools::ScaleByDpi(value, m_pWndParent);
}

// --- The window

void CZynToolbarEditBoxButton::DestroyEdit()
{
    // m_pWndEdit is emptied before the window goes, so messages sent during DestroyWindow find no
    // edit to work with. The local pointer frees the object afterwards.
    if (auto edit = std::exchange(m_pWndEdit, nullptr); AfxGetSafeHwnd(edit.get()))
        edit->DestroyWindow();
}

// Makes the edit for the bar or, under m_bCreatingContent, for the dialog. The caller owns the
// result, and null means that the window could not be created.
CZynEdit* CZynToolbarEditBoxButton::CreateEdit(CWnd* wndParent, const CRect& rect)
{
    std::unique_ptr<CZynEdit> edit;
    // In the dialog a plain edit is used, because CZynToolbarEditCtrl keeps Enter, Tab and Escape
    // for the bar and would take them from the dialog.
    if (m_bCreatingContent)
        edit = std::make_unique<CZynEdit>();
    else
        edit = std::make_unique<CZynToolbarEditCtrl>(*this);
    // An alignment of -1 means that none was chosen, and the edit keeps its own.
    if (m_nVertAlignment != -1)
        edit->SetVerticalAlignment(m_nVertAlignment);
    edit->m_bVisualManagerStyle = TRUE;
    if (!edit->Create(m_dwEditStyle | (m_bCreatingContent ? WS_TABSTOP : 0), rect, wndParent, m_nID))
        return nullptr;
    if (m_bCalculator)
        edit->EnableCalculatorButton();
    if (!m_strPrompt.IsEmpty())
        edit->SetPrompt(m_strPrompt, m_clrPrompt, FALSE);
    // Only the edit on the bar follows the state of the button; the one in the dialog stays
    // usable.
    if (!m_bCreatingContent && (IsCustomizing() || IsDisabled()))
        edit->EnableWindow(FALSE);
    return edit.release();
}

// A change of parent destroys the edit and creates a new one, with m_strContents carrying the text
// across. With the same parent the window is kept; without a usable one the button is left with
// the text alone.
void CZynToolbarEditBoxButton::OnChangeParentWnd(CWnd* parent)
{
    CZynToolbarButton::OnChangeParentWnd(parent);
    if (GetHwnd()) {
        if (m_pWndEdit->GetParent() == parent)
            return;
        // The window may hold newer text than the button, so it is read before DestroyEdit.
        m_pWndEdit->GetWindowText(m_strContents);
    }
    DestroyEdit();
    if (!AfxGetSafeHwnd(parent))
        return;

    // This place is provisional. OnMove corrects it at once if the window is visible, and
    // otherwise when it is shown.
    CRect rect = m_rect;
    const CSize inset = GetEditInset();
    rect.DeflateRect(inset.cx, inset.cy);
    rect.bottom = rect.top + CZynCommonTools::GetTextHeight(parent);
    m_pWndEdit.reset(CreateEdit(parent, rect));
    if (!m_pWndEdit)
        return;
    OnMove();
    OnGlobalFontsChanged();
    CString text; // a derived button may begin with one
    m_pWndEdit->GetWindowText(text);
    // Text found in the new window wins over the stored one; an empty window is filled from
    // m_strContents. Either way the two agree afterwards.
    if (text.IsEmpty())
        SetEditText();
    else
        m_strContents = text;
}

BOOL CZynToolbarEditBoxButton::OnDpiChanged(UINT, UINT)
{
    if (!GetHwnd())
        return FALSE;
    // The text is saved first, as the function given to RenewWindow destroys the edit that holds
    // it.
    m_pWndEdit->GetWindowText(m_strContents);
    RenewWindow([this] { DestroyEdit(); });
    return TRUE;
}

void CZynToolbarEditBoxButton::OnGlobalFontsChanged()
{
    if (GetHwnd())
        m_pWndEdit->SetFont(CZynCommonTools::GetRegularFont(m_pWndParent));
}

BOOL CZynToolbarEditBoxButton::HasVisibleEdit() const
{
    return IsWindowVisible();
}

BOOL CZynToolbarEditBoxButton::IsWindowHidden() const
{
    return !GetHwnd() || !m_pWndEdit->IsWindowVisible();
}

void CZynToolbarEditBoxButton::ShowEdit(BOOL show)
{
    if (!GetHwnd())
        return;
    // The comparison needs show to be exactly TRUE or FALSE.
    if (IsWindowVisible() != show) {
        if (!show)
            ReleaseFocus(); // while the window can still give it away
        m_pWndEdit->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    }
    // This runs even if the visibility did not change, so a window that was already visible still
    // gets its glass setting.
    OnShowEditWindow(show);
}

void CZynToolbarEditBoxButton::OnShowEditWindow(BOOL show)
{
    if (!show)
        ReleaseFocus();
    else if (m_bOnGlass)
        SetOnGlass(TRUE);
}

void CZynToolbarEditBoxButton::OnShow(BOOL show)
{
    // On a vertical bar the edit stays hidden, and OnDraw paints an ordinary button.
    const BOOL visible = show && m_bHorz;
    // The edit is shown first, because OnMove ignores a hidden one.
    ShowEdit(visible);
    if (visible)
        OnMove();
}

void CZynToolbarEditBoxButton::SetStyle(UINT style)
{
    m_nStyle = style;
    // Customizing disables the edit as well, and EnableWindow is called only if the window is in
    // the other state.
    const BOOL enable = !IsCustomizing() && !IsDisabled();
    if (GetHwnd() && m_pWndEdit->IsWindowEnabled() != enable)
        EnableWindow(enable);
}

// --- Place and size

CSize CZynToolbarEditBoxButton::GetEditInset() const
{
    const CSize cornerSize = Theme().GetRoundedCornerSize();
    // The inset leaves room for the frame, and for rounded corners if the theme has them: with no
    // rounding it is 3 by 1 before scaling, with corners of 5 by 5 it is 5 by 5.
    return CSize(std::max(int(cornerSize.cx), ScaleByParent(3)), std::max(int(cornerSize.cy), ScaleByParent(1)));
}

// Takes the width of the button and the default height, and adds the text below: 150 wide, 22 high
// and 13 of text give 150 by 35. Showing or hiding the edit happens here too, since this is where
// the direction of the bar becomes known.
CSize CZynToolbarEditBoxButton::OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz)
{
    m_sizeText = CSize(0, 0);
    if (!m_bVisible) {
        ShowEdit(FALSE);
        return CSize(0, 0);
    }
    m_bHorz = horz;
    if (!horz) {
        ShowEdit(FALSE);
        return CZynToolbarButton::OnCalculateSize(dc, defaultSize, horz);
    }
    // The layout may have hidden the button, and measuring must not bring its window back.
    if (!m_bHiddenByLayout)
        ShowEdit(TRUE);
    // Under m_bNormalizeDpi the stored width is unscaled, so it is scaled once there is a parent
    // to take the DPI from.
    const int width = m_bNormalizeDpi && AfxGetSafeHwnd(m_pWndParent) ? ScaleByParent(m_nWidth) : m_nWidth;
    if (m_bTextBelow && !m_strText.IsEmpty()) {
        CRect textRect(0, 0, width, defaultSize.cy);
        dc->DrawText(GetDisplayText(), textRect, DT_CALCRECT | DT_WORDBREAK | DT_CENTER);
        m_sizeText = textRect.Size();
    }
    return CSize(width, defaultSize.cy + m_sizeText.cy);
}

void CZynToolbarEditBoxButton::OnMove()
{
    if (!HasVisibleEdit())
        return;
    // The edit gets 4 more than the text height if it is not flat. A flat one gets 2 more, but
    // only at a scale below 1.1: a text height of 16 gives 18 there, while at 1.25 a text height
    // of 20 stays 20.
    int height = CZynCommonTools::GetTextHeight(m_pWndEdit.get());
    if (!m_bFlat)
        height += 4;
    else if (CZynCommonTools::GetDpiScale(m_pWndParent) < 1.1)
        height += 2;
    // The frame is drawn outside the edit, so its two edges and the text below are taken off: in a
    // button 22 high with a border of 1 and no text the edit gets at most 20.
    height = std::min(height, m_rect.Height() - int(m_sizeText.cy) - 2 * GetBorderSize().cy);
    const int margin = ScaleByParent(2);
    // With text below the edit stays at the top, otherwise it is centred: 22 and 18 give an offset
    // of 2. The bound of 0 keeps it from starting above the button.
    const int offset = m_sizeText.cy ? margin : std::max(0, (m_rect.Height() - height) / 2);
    const int inset = GetEditInset().cx;
    m_pWndEdit->SetWindowPos(nullptr, m_rect.left + inset, m_rect.top + offset, m_rect.Width() - 2 * inset, height,
                             SWP_NOACTIVATE | SWP_NOZORDER | SWP_NOCOPYBITS); // its neighbours may have passed over it
    m_pWndEdit->SetMargins(UINT(margin), UINT(margin));
    if (!HasFocus()) { // else the caret would jump while the user types
        // A start of -1 removes the selection, and the next message scrolls the caret into view
        // after the change of width.
        m_pWndEdit->SetSel(-1, 0);
        m_pWndEdit->SendMessage(EM_SCROLLCARET);
    }
}

void CZynToolbarEditBoxButton::OnSize(int width)
{
    // m_rect takes the pixels as given. m_nWidth takes the normalized length, as OnCalculateSize
    // may scale it again.
    m_nWidth = NormalizeLength(width);
    m_rect.right = m_rect.left + width;
    OnMove();
}

// The text below may be wider than the button, so the rectangle grows evenly to both sides. For a
// button from 100 to 150 and text of 80 the edges become (250 - 80) / 2 = 85 and (250 + 80) / 2 =
// 165, and 84 and 166 after the inflation.
CRect CZynToolbarEditBoxButton::GetRect() const
{
    CRect rect = m_rect;
    if (!m_bTextBelow || !m_bHorz || m_strText.IsEmpty())
        return rect;
    rect.left = std::min(rect.left, (m_rect.left + m_rect.right - m_sizeText.cx) / 2);
    rect.right = std::max(rect.right, (m_rect.left + m_rect.right + m_sizeText.cx) / 2);
    rect.InflateRect(1, 1);
    return rect;
}

void CZynToolbarEditBoxButton::GetEditBorder(CRect& rect) const
{
    rect.SetRectEmpty();
    if (!GetHwnd())
        return;
    // The frame follows the real place of the edit, turned from screen into client coordinates of
    // the bar, on which it is drawn.
    m_pWndEdit->GetWindowRect(rect);
    m_pWndParent->ScreenToClient(rect);
    rect.InflateRect(GetBorderSize());
}

CSize CZynToolbarEditBoxButton::GetBorderSize() const
{
    const BOOL rounded = Theme().GetRoundedCornerSize() != CSize(0, 0);
    // A rounded frame is scaled with the DPI, a square one stays a single pixel. OnMove subtracts
    // the same size, so both must come from here.
    return rounded ? CSize(ScaleByParent(2), ScaleByParent(1)) : CSize(1, 1);
}

// --- Drawing

void CZynToolbarEditBoxButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz, BOOL customize,
                                      BOOL highlight, BOOL border, BOOL grayDisabled)
{
    // Without a visible edit, as on a vertical bar, the button is drawn like any other.
    if (!HasVisibleEdit()) {
        CZynToolbarButton::OnDraw(dc, rect, images, horz, customize, highlight, border, grayDisabled);
        return;
    }
    CZynVisualManager* manager = CZynVisualManager::GetInstance();
    // While customizing, the disabled look marks buttons that cannot be customized, whatever the
    // state of their command.
    const BOOL disabled = customize ? !CanBeCustomized() : IsDisabled();
    CRect borderRect;
    GetEditBorder(borderRect);
    // An edit that is not flat has the highlighted frame all the time, a flat one only while it is
    // hot.
    manager->DrawToolbarEditBorder(dc, borderRect, disabled, !m_bFlat || m_bHot, this);
    if (m_bTextBelow && horz && !m_strText.IsEmpty())
        DrawTextBelowControl(dc, highlight);
}

int CZynToolbarEditBoxButton::OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected)
{
    const int textWidth = CZynToolbarButton::OnDrawOnCustomizeList(dc, rect, selected);
    CRect editRect = rect;
    // The sample field takes what the text leaves free, but at least 8: in a row 200 wide with
    // text of 120 it gets 70.
    editRect.left = editRect.right - std::max(8, rect.Width() - textWidth - 10);
    editRect.DeflateRect(2, 2);
    CZynSystemInfo& info = SystemInfo();
    dc->FillRect(editRect, &info.m_brWindow);
    const COLORREF frameColor = info.IsHighContrastMode() ? info.m_clrWindowText : info.m_clrBtnShadow;
    dc->Draw3dRect(editRect, frameColor, frameColor);
    return rect.Width();
}

HBRUSH CZynToolbarEditBoxButton::OnCtlColor(CDC* dc, UINT)
{
    COLORREF textColor = 0, backColor = 0;
    HBRUSH hbr = Theme().GetEditCtlColors(m_pWndEdit.get(), textColor, backColor);
    // Windows draws the text with the colours set in the DC and fills the background with the
    // brush that is returned.
    dc->SetTextColor(textColor);
    dc->SetBkColor(backColor);
    return hbr;
}

void CZynToolbarEditBoxButton::SetHot(BOOL hot)
{
    // OnMouseMove calls this for each movement, so without the check the bar would be repainted
    // all the time.
    if (m_bHot == hot)
        return;
    m_bHot = hot;
    if (!AfxGetSafeHwnd(m_pWndParent))
        return;
    CRect rect = m_rect;
    rect.InflateRect(1, 1); // the frame may touch the edge
    m_pWndParent->InvalidateRect(rect);
    // The frame is painted at once and does not wait for the next WM_PAINT.
    m_pWndParent->UpdateWindow();
}

// --- The text and who hears of it

void CZynToolbarEditBoxButton::SetEditText()
{
    // The window must exist. The flag marks the EN_UPDATE that SetWindowText can raise, so
    // NotifyCommand can tell it from typing.
    const CZynWindowValueScope setting(m_pWndEdit->GetParent(), m_bSettingText, TRUE);
    m_pWndEdit->SetWindowText(m_strContents);
}

void CZynToolbarEditBoxButton::SetContents(const CString& text, BOOL synchronise)
{
    // This check ends the exchange between twins: a button that gets its own text back does
    // nothing, so the updates cannot circle.
    if (text == m_strContents)
        return;
    m_strContents = text;
    // Without a window the text is only stored, and the twins are not told.
    if (!GetHwnd())
        return;
    // If synchronise is FALSE, NotifyCommand returns before it reaches the twins, and the text
    // stays with this button.
    const CZynValueScope notifyOnly(m_bNotifyOnly, !synchronise);
    SetEditText();
}

BOOL CZynToolbarEditBoxButton::NotifyCommand(int code)
{
    // Only EN_UPDATE is handled here, so the 0 that Enter sends gets FALSE.
    if (code != EN_UPDATE || !GetHwnd())
        return FALSE;
    if (m_bNotifyOnly)
        return TRUE;
    m_pWndEdit->GetWindowText(m_strContents);
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    // Each twin takes the text through SetContents and may notify in turn; this button then
    // already holds the same text, which stops the round.
    for (POSITION pos = buttons.GetHeadPosition(); pos;)
        if (auto* twin = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, buttons.GetNext(pos)); twin && twin != this)
            twin->SetContents(m_strContents, TRUE);
    // FALSE tells that the program set the text, TRUE that it came from typing.
    return !m_bSettingText;
}

void CZynToolbarEditBoxButton::SetPrompt(const CString& prompt, COLORREF clr)
{
    // The prompt is stored as well, because CreateEdit has to give it to the next window.
    m_strPrompt = prompt;
    m_clrPrompt = clr;
    if (GetHwnd())
        m_pWndEdit->SetPrompt(prompt, clr);
}

void CZynToolbarEditBoxButton::CopyFrom(const CZynToolbarButton& other)
{
    CZynToolbarButton::CopyFrom(other);
    const auto* source = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, const_cast<CZynToolbarButton*>(&other));
    // A button of another class gives only its base part.
    if (!source)
        return;
    m_dwEditStyle = source->m_dwEditStyle;
    m_nWidth = source->m_nWidth;
    // The text comes from the field of the source, not from its window, and an edit that this
    // button already has is not updated.
    m_strContents = source->m_strContents;
    m_uiMenuResID = source->m_uiMenuResID;
    m_bCalculator = source->m_bCalculator;
    m_strPrompt = source->m_strPrompt;
    m_clrPrompt = source->m_clrPrompt;
    m_nVertAlignment = source->m_nVertAlignment;
}

void CZynToolbarEditBoxButton::CopyFromSameCommand()
{
    CObList buttons;
    CZynToolBar::GetCommandButtons(m_nID, buttons);
    for (POSITION pos = buttons.GetHeadPosition(); pos;) {
        auto* twin = DYNAMIC_DOWNCAST(CZynToolbarEditBoxButton, buttons.GetNext(pos));
        // The first other button of this class in the list is the model; without one nothing
        // changes.
        if (twin && twin != this) {
            CopyFrom(*twin);
            return;
        }
    }
}

BOOL CZynToolbarEditBoxButton::AddToolTip(CWnd*, int, CToolTipCtrl* tip, LPCTSTR text)
{
    if (!GetHwnd() || !tip)
        return FALSE;
    CString shownText(text);
    GetCustomToolTipText(shownText);
    // The tool is the edit itself, as it gets the mouse in place of the bar.
    tip->AddTool(m_pWndEdit.get(), shownText);
    return TRUE;
}

BOOL CZynToolbarEditBoxButton::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data)
{
    if (!CZynToolbarButton::FillAccessibilityData(window, data))
        return FALSE;
    if (!m_bHorz)
        return TRUE;
    data.m_nRole = ROLE_SYSTEM_TEXT;
    data.m_nState = IsDisabled() ? STATE_SYSTEM_UNAVAILABLE : STATE_SYSTEM_FOCUSABLE;
    if (!IsDisabled() && HasFocus())
        data.m_nState |= STATE_SYSTEM_FOCUSED;
    // This replaces the state found so far and is not added to it, so a hidden edit is reported
    // neither as focusable nor as focused.
    if (GetHwnd() && !HasVisibleEdit())
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    data.m_strDefaultAction = u"Edit";
    data.m_strValue = m_strContents;
    return TRUE;
}

// --- In streams and XML

void CZynToolbarEditBoxButton::Serialize(CArchive& archive)
{
    // Except for WithoutBoth, each number is the data version from which a field is in the stream.
    // WithoutBoth is higher than the first two, but its data have neither of them.
    constexpr int ContextMenu = 0x60410, Calculator = 0x60720, WithoutBoth = 0x70000, Prompt = 0x150000;

    CZynToolbarButton::Serialize(archive);
    if (archive.IsStoring()) {
        if (GetHwnd())
            m_pWndEdit->GetWindowText(m_strContents);
        // The fields must be written in the order in which they are read below.
        archive << m_nWidth << m_dwEditStyle << m_strContents << m_uiMenuResID << m_bCalculator << m_strPrompt
                << m_clrPrompt;
        return;
    }

    archive >> m_nWidth >> m_dwEditStyle >> m_strContents;
    m_rect.right = m_rect.left + m_nWidth;
    // What is stored now always has all of it; only the data of old versions lack some.
    const CZynWorkspace* workspace = GetWorkspace();
    // A version of -1 stands for complete data. It is used while dragging, when all fields are
    // stored, and when there is no workspace to ask.
    const int version = m_bDragging || m_bStoreAllFields || !workspace ? -1 : workspace->GetDataVersion();
    // For version 0x60500 this reads the menu but not the calculator or the prompt. For 0x70000 it
    // reads none of the three, although the number is above the first two. A field that is not
    // read keeps its value.
    const auto has = [=](int since) { return version == -1 || (version >= since && version != WithoutBoth); };
    if (has(ContextMenu))
        archive >> m_uiMenuResID;
    if (has(Calculator))
        archive >> m_bCalculator;
    if (has(Prompt))
        archive >> m_strPrompt >> m_clrPrompt;
    // The window is filled once all fields are read; without one OnChangeParentWnd does it later.
    if (GetHwnd())
        SetEditText();
}

void CZynToolbarEditBoxButton::SaveToXML(CZynXmlElement& element)
{
    CZynToolbarButton::SaveToXML(element);
    // Attributes are written only where they differ from the plain case, and LoadFromXML supplies
    // the rest.
    if (m_nWidth > 0)
        element.SetAttribute(u"width", COleVariant(LONG(m_nWidth)));
    if (!m_strPrompt.IsEmpty())
        element.SetAttribute(u"prompt", COleVariant(m_strPrompt));
    if (m_clrPrompt != NoColor)
        element.SetAttribute(u"colorPrompt", COleVariant(LONG(m_clrPrompt)));
    if (m_bCalculator)
        element.SetAttribute(u"calculator", COleVariant(true));
}

void CZynToolbarEditBoxButton::LoadFromXML(const CZynXmlElement& element)
{
    CZynToolbarButton::LoadFromXML(element);
    // The contents are the text of the element itself, not an attribute.
    m_strContents = element.GetText();
    m_nWidth = element.GetAttributeLong(u"width", GetDefaultWidth());
    m_strPrompt = element.GetAttribute(u"prompt");
    // A missing colour is read as -1, which sets all bits of the COLORREF.
    m_clrPrompt = COLORREF(element.GetAttributeLong(u"colorPrompt", -1));
    m_bCalculator = element.GetAttributeBool(u"calculator");
}

// --- The dialog that stands in for it where it finds no room

CSize CZynToolbarEditBoxButton::GetContentSize()
{
    const int width = m_bNormalizeDpi ? ScaleByParent(m_nWidth) : m_nWidth;
    // The field in the dialog is at least as wide as the default: a stored width of 100 gives 150
    // before scaling. A text height of 16 makes it 24 high.
    return CSize(std::max(width, ScaleByParent(DefaultWidth)), CZynCommonTools::GetTextHeight(m_pWndParent) * 3 / 2);
}

CWnd* CZynToolbarEditBoxButton::CreateContentControl(CWnd* dialog, const CRect& rect)
{
    // Under this flag CreateEdit returns the plain edit with a tab stop and leaves it enabled.
    const CZynValueScope creating(m_bCreatingContent, TRUE);
    CZynEdit* edit = CreateEdit(dialog, rect);
    if (!edit)
        return nullptr;
    // The edge belongs to the frame, whose size Windows works out again only with
    // SWP_FRAMECHANGED.
    edit->ModifyStyleEx(0, WS_EX_CLIENTEDGE, SWP_FRAMECHANGED);
    edit->SetWindowText(m_strContents);
    // The whole text is selected, so typing replaces it.
    edit->SetSel(0, -1);
    return edit;
}

BOOL CZynToolbarEditBoxButton::ApplyContentResult(CWnd* control)
{
    CString text;
    control->GetWindowText(text);
    // With a window the twins hear of the text through the EN_UPDATE of the edit. Unchanged text
    // ends in SetContents without a notification.
    SetContents(text, TRUE);
    return TRUE;
}

// --- The edit

BEGIN_MESSAGE_MAP(CZynToolbarEditCtrl, CZynEdit)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

BOOL CZynToolbarEditCtrl::HasOwnerControl()
{
    return m_button.IsOnDockedToolbar();
}

BOOL CZynToolbarEditCtrl::IsBrowseButtonEnabled()
{
    return m_button.IsCustomizing() || CZynEdit::IsBrowseButtonEnabled();
}

void CZynToolbarEditCtrl::OnFillBackground(CDC* dc, CRect rect)
{
    // A disabled edit, or one without the theme's look, keeps the background of CZynEdit.
    if (!m_bVisualManagerStyle || !IsWindowEnabled()) {
        CZynEdit::OnFillBackground(dc, rect);
        return;
    }
    COLORREF textColor = 0, backColor = 0;
    HBRUSH hbr = Theme().GetEditCtlColors(this, textColor, backColor);
    if (!rect.IsRectEmpty())
        ::FillRect(dc->GetSafeHdc(), rect, hbr);
}

// Handles the keys that mean something to the bar before the edit or a dialog can use them. FALSE
// lets a message go on to the window, TRUE ends it here.
BOOL CZynToolbarEditCtrl::PreTranslateMessage(MSG* msg)
{
    if (msg->message != WM_KEYDOWN)
        return CZynEdit::PreTranslateMessage(msg);
    // While the keys belong to a menu, the edit must not take Enter or Escape away from it.
    if (AreKeysForMenu(m_hWnd))
        return FALSE;
    switch (msg->wParam) {
    case VK_RETURN: {
        // Enter sends the command of the button, with code 0, to the owner or else to the parent.
        // It is posted, so it is handled only after this key has been dealt with.
        CWnd* target = GetOwner();
        (target ? target : GetParent())->PostMessage(WM_COMMAND, MAKEWPARAM(m_button.m_nID, 0), LPARAM(m_hWnd));
        return TRUE;
    }
    case VK_TAB:
        // If there is no next field to go to, Tab is treated like any other key.
        if (FocusNextField(*this))
            return TRUE;
        break;
    case VK_ESCAPE: GoBackFromField(*this); return TRUE;
    }
    if (::GetFocus() == m_hWnd && CZynCommonTools::ProcessEditKey(this, UINT(msg->wParam), TRUE))
        return TRUE;
    return CZynEdit::PreTranslateMessage(msg);
}

void CZynToolbarEditCtrl::OnSetFocus(CWnd* oldWnd)
{
    // The base handler can lead to the destruction of this window and its object. The copied
    // handle can still be checked then, while m_hWnd and m_button could no longer be read.
    const HWND hwnd = m_hWnd;
    CZynEdit::OnSetFocus(oldWnd);
    if (::IsWindow(hwnd))
        m_button.SetHot(TRUE);
}

void CZynToolbarEditCtrl::OnKillFocus(CWnd* newWnd)
{
    // The handle is copied for the same reason as in OnSetFocus.
    const HWND hwnd = m_hWnd;
    CZynEdit::OnKillFocus(newWnd);
    if (::IsWindow(hwnd))
        m_button.SetHot(FALSE);
}

void CZynToolbarEditCtrl::OnMouseMove(UINT flags, CPoint point)
{
    CZynEdit::OnMouseMove(flags, point);
    m_button.SetHot(TRUE);
    // One request to Windows brings one WM_MOUSELEAVE, so it is made again only after OnMouseLeave
    // has cleared the flag.
    if (!m_bTracked)
        m_bTracked = CZynCommonTools::TrackMouseLeave(this);
}

void CZynToolbarEditCtrl::OnMouseLeave()
{
    m_bTracked = FALSE;
    // The field that has the focus stays hot when the mouse leaves; OnKillFocus ends that later.
    if (::GetFocus() != m_hWnd)
        m_button.SetHot(FALSE);
}

void CZynToolbarEditCtrl::OnContextMenu(CWnd* window, CPoint point)
{
    const UINT menuId = m_button.m_uiMenuResID;
    CMenu menu;
    // Without a menu ID, or if the resource has no first submenu, the edit shows its usual menu.
    if (menuId == 0 || !menu.LoadMenu(menuId) || !menu.GetSubMenu(0)) {
        CZynEdit::OnContextMenu(window, point);
        return;
    }
    CZynContextMenuManager* manager = GetContextMenuManager();
    if (manager && manager->ShowPopupMenu(menuId, point.x, point.y, GetParent()))
        return;
    // The manager may have run code that destroyed this window, so the handle is checked before
    // GetParent is used. TrackPopupMenu returns only when the menu has closed, and CMenu then
    // frees it.
    if (m_hWnd) // the manager knows only the menus that it was given
        menu.GetSubMenu(0)->TrackPopupMenu(TPM_CENTERALIGN, point.x, point.y, GetParent());
}
