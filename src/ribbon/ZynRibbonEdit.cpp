/*
 * Puts an edit box into the ribbon: the element draws label, frame and icon itself and owns real
 * child windows for typing, spinning and clearing. A new rectangle runs through PlaceBox, which
 * divides it, to PlaceWindows, which creates the windows when they are first needed and moves
 * them. The text lives in m_strEditText, with or without a window, and SetEditText hands it on to
 * the other elements of the same command. Callbacks and changes of focus can end the life of the
 * element, so a WeakRef is checked before members are used again.
 */
#include "ribbon/ZynRibbonEdit.h"

#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/Rects.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynPopupMenu.h"
#include "ribbon/HostedWindows.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCategory.h"
#include "ribbon/ZynRibbonEditCtrl.h"
#include "ribbon/ZynRibbonPanelMenuBar.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonEdit, CZynRibbonButton)

CZynRibbonEdit::CZynRibbonEdit(UINT id, int width, LPCTSTR text, int smallImage, int simplifiedType,
                               BOOL hideInFullMode)
    : CZynRibbonButton(id, text, smallImage, -1, FALSE, simplifiedType, hideInFullMode), m_nWidth(width),
      m_nRowWidth(width)
{
}

CZynRibbonEdit::~CZynRibbonEdit()
{
    CZynRibbonEdit::DestroyChildWindows();
}

// --- Options

BOOL CZynRibbonEdit::EnableSearchMode(BOOL enable, LPCTSTR prompt)
{
    if (!HasEditBox())
        return FALSE;
    m_bSearchMode = enable;
    if (enable)
        SetSearchPrompt(prompt);
    // The clear button exists only in search mode, so windows that are already there have to be
    // rebuilt.
    ResetChildWindows();
    return TRUE;
}

void CZynRibbonEdit::SetSearchPrompt(LPCTSTR prompt)
{
    m_strPrompt = prompt ? prompt : u"";
}

void CZynRibbonEdit::EnableSpinButtons(int minimum, int maximum)
{
    m_bSpinButtons = TRUE;
    m_nSpinMin = minimum;
    m_nSpinMax = maximum;
    // Existing buttons just take the new range, and the edit window stays as it is.
    if (m_pSpin)
        m_pSpin->SetRange32(minimum, maximum);
    else
        ResetChildWindows(); // the text makes room for them
}

void CZynRibbonEdit::SetTextAlign(int align)
{
    if (std::exchange(m_nTextAlign, align) != align)
        ResetChildWindows(); // a style of the window
}

void CZynRibbonEdit::SetWidth(int width, BOOL inRow)
{
    (inRow ? m_nRowWidth : m_nWidth) = width;
}

void CZynRibbonEdit::SetTextLimit(int characters)
{
    m_nTextLimit = characters;
    if (m_pEdit)
        m_pEdit->LimitText(std::max(characters, 0)); // 0 lifts it
}

void CZynRibbonEdit::SetReadOnly(BOOL on)
{
    m_bReadOnly = on;
    if (m_pEdit)
        m_pEdit->SendMessage(EM_SETREADONLY, WPARAM(on));
}

void CZynRibbonEdit::EnableAutoComplete(BOOL enable, COLORREF text, COLORREF fill)
{
    m_bSuggestions = enable;
    m_clrSuggestionText = text;
    m_clrSuggestionFill = fill;
}

// --- The text

void CZynRibbonEdit::ForEachTwin(const std::function<void(CZynRibbonEdit&)>& visit)
{
    CZynRibbonBar* bar = HasCommand() ? GetOwnerRibbonBar() : nullptr; // search boxes have no command
    if (!bar)
        return;
    CZynRibbonElementArray elements;
    bar->CollectByID(m_nID, elements, TRUE);
    // If the original is among the collected elements too, it is visited twice; the second
    // TakeText then finds equal text and returns.
    if (CZynBaseRibbonElement* original = GetOriginal())
        elements.Add(original);
    std::vector<WeakRef<CZynRibbonEdit>> twins; // one may go while another is told
    for (int i = 0; i < elements.GetSize(); i++)
        if (auto* edit = DYNAMIC_DOWNCAST(CZynRibbonEdit, elements[i]); edit && edit != this)
            twins.emplace_back(edit);
    for (const WeakRef<CZynRibbonEdit>& twin : twins)
        if (twin)
            visit(*twin.Get());
}

void CZynRibbonEdit::SetEditText(LPCTSTR text)
{
    const WeakRef<CZynRibbonEdit> self(this);
    TakeText(text ? text : u"");
    if (!self)
        return;
    // Read back from the member, because OnEditChange may have set another text in the meantime.
    // The twins get what this element ended up with.
    const CString taken = m_strEditText;
    const LastChange reason = m_nLastChange;
    ForEachTwin([&](CZynRibbonEdit& edit) {
        // The reason is set before TakeText, so that OnEditChange of the twin can already see it.
        // TakeText, unlike SetEditText, does not pass the text on, so the twins don't call each
        // other in turn.
        edit.m_nLastChange = reason;
        edit.TakeText(taken);
    });
}

void CZynRibbonEdit::TakeText(const CString& text)
{
    // Equal text ends here, without a notification or a redraw.
    if (m_strEditText == text)
        return;
    m_strEditText = text;
    if (m_pEdit)
        m_pEdit->ReplaceText(GetShownText(text));
    ShowClearButton();
    const WeakRef<CZynRibbonEdit> self(this);
    OnEditChange();
    if (self)
        Redraw();
}

void CZynRibbonEdit::Commit(LastChange reason)
{
    m_nLastChange = reason;
    const WeakRef<CZynRibbonEdit> self(this);
    // The element has this text already, so its own TakeText returns at once. The call brings text
    // and reason to the twins, before the command is sent and a handler might read one of them.
    SetEditText(CString(m_strEditText));
    if (!self)
        return;
    if (m_pEdit)
        m_pEdit->KeepText(m_strEditText);
    SendCommand(TRUE);
}

BOOL CZynRibbonEdit::OnFillAutoCompleteList(const CString&, CStringList& list)
{
    CWnd* frame = GetNotifyWindow();
    if (!AfxGetSafeHwnd(frame))
        return FALSE;
    // SendMessage returns only after the frame has handled it, so the list can be filled through
    // the pointer.
    frame->SendMessage(ZYLM_RIBBONEDIT_ON_FILL_AUTOCOMPLETE_LIST, WPARAM(this), LPARAM(&list));
    return !list.IsEmpty();
}

COleVariant CZynRibbonEdit::GetValueAsVariant(VARTYPE type)
{
    const COleVariant text(m_strEditText);
    VARIANT result{};
    // VT_UNKNOWN asks for the text as it is. With VT_I4 the text "12" becomes the number 12, while
    // "abc" can't be converted and gives an empty variant.
    return SUCCEEDED(VariantChangeType(&result, const_cast<COleVariant*>(&text), 0,
                                       type == VT_UNKNOWN ? VARTYPE(VT_BSTR) : type))
               ? COleVariant(result)
               : COleVariant();
}

// --- Size. The box stands at the right end, the label fills the rest.

int CZynRibbonEdit::GetBoxWidth() const
{
    int width = m_nPanelRowMode != NoRow ? m_nRowWidth : m_nWidth;
    // Only the width is scaled; m_nMaxWidth is compared afterwards and is taken as it stands. If
    // Scale turns 100 into 150 and the maximum is 120, the box is 120 wide.
    if (!m_bFixedWidth && !m_bListRow)
        width = Scale(width);
    return m_nMaxWidth > 0 ? std::min(width, m_nMaxWidth) : width;
}

int CZynRibbonEdit::GetLabelWidth(BOOL withText)
{
    // Neither a copy in the quick access toolbar nor a box in a row has a label, so the whole
    // width is left to the box.
    if (IsQATCopy() || m_nPanelRowMode != NoRow)
        return 0;
    int width = 0;
    // An image of 16 with a margin of 2 takes 20, or more in simplified mode. A text of 50 adds 50
    // + 4 and the scaled gap of 2, which makes 76 when nothing is scaled up.
    if (const int image = GetImageSize(TRUE).cx; image > 0)
        width += image + 2 * m_sizeMargin.cx + (m_bSimplified ? int(m_sizePadding.cx) : 0);
    if (withText && m_sizeText.cx > 0)
        width += m_sizeText.cx + 2 * m_sizeMargin.cx + Scale(2); // the box stands apart
    return width;
}

CSize CZynRibbonEdit::CalcSize(CDC* dc, BOOL withLabel)
{
    CZynDpiContextScope dpi(GetParentWnd());
    TEXTMETRIC metrics{};
    dc->GetTextMetrics(&metrics);
    // Rounded up to an even number: 13 + 2 gives 16, and so does 14 + 2.
    m_nTextHeight = (metrics.tmHeight + metrics.tmInternalLeading + 1) & ~1;
    m_sizeMargin = ScaleSize(2, 3);
    if (IsQATCopy() && m_bSimplified) {
        m_sizeMargin.cy = 0;
    } else if (m_pParentCategory) { // as high as a small button
        BOOL standard = FALSE;
        const int image = m_pParentCategory->GetImageSize(FALSE, GetParentWnd(), standard).cy;
        // For an image and a text that are both 16 high this gives (16 - 16 + 6) / 2 = 3 and a
        // height of 22. A collapsed box of that height is 33 wide.
        m_sizeMargin.cy = std::max(2, (image - m_nTextHeight + 6) / 2);
    }
    int height = m_nTextHeight + 2 * m_sizeMargin.cy;
    if (IsShownCollapsed())
        return CSize(height * 3 / 2, height);
    if (!IsQATCopy() && m_nPanelRowMode == NoRow)
        height = std::max({height, int(GetImageSize(TRUE).cy), withLabel ? int(m_sizeText.cy) : 0});
    // These are the parts that PlaceBox takes off again from the right end, so both have to change
    // together.
    return CSize(GetLabelWidth(withLabel) + GetBoxWidth() + GetDropButtonWidth() + GetGapAfter(),
                 m_sizePadding.cy + height);
}

void CZynRibbonEdit::PlaceBox()
{
    m_rectMenu.SetRectEmpty();
    m_rectCommand = m_rect;
    if (IsShownCollapsed())
        return;
    m_rectCommand.right -= GetGapAfter();
    const int button = GetDropButtonWidth();
    // A justified box without a label takes the whole width instead of its own.
    const BOOL fillsRow = m_bJustified && GetLabelWidth(!m_bCompact) == 0;
    // In a rectangle from 0 to 200, with a gap of 4, a button of 15 and a box of 100, right is 196
    // and left is 81. The button then gets 181 to 196. In a narrow rectangle the box stops at the
    // left edge and leaves no room for the label.
    if (!fillsRow)
        m_rectCommand.left = std::max(m_rect.left, m_rectCommand.right - GetBoxWidth() - button);
    m_rectCommand.DeflateRect(0, std::max(1, int(m_sizePadding.cy) / 2)); // boxes in a column stand apart
    if (button > 0)
        m_rectMenu = CutRight(m_rectCommand, button);
}

CRect CZynRibbonEdit::GetBoxRect() const
{
    // Joins again what PlaceBox has parted: the text area and the drop button.
    CRect box = m_rectCommand;
    if (!m_rectMenu.IsRectEmpty())
        box.right = m_rectMenu.right;
    return box;
}

BOOL CZynRibbonEdit::ShowsSearchIcon() const
{
    // In search mode the icon gives way once there is text, because the clear button stands in the
    // same place.
    return IsCommandSearchBox() || (m_bSearchMode && m_strEditText.IsEmpty());
}

CRect CZynRibbonEdit::GetIconRect()
{
    CRect box = m_rectCommand;
    if (IsShownCollapsed())
        return box;
    // A square as high as the box. It is cut from a copy, so m_rectCommand keeps its size.
    return IsCommandSearchBox() ? CutLeft(box, box.Height()) : CutRight(box, box.Height());
}

CRect CZynRibbonEdit::GetTextRect()
{
    CRect text = Shrunk(m_rectCommand, Scale(4), Scale(1), Scale(m_rectMenu.IsRectEmpty() ? 4 : 1), Scale(1));
    if (IsCommandSearchBox())
        text.left = GetIconRect().right;
    else if (m_bSearchMode)
        text.right = GetIconRect().left;
    // Room is left only for buttons that exist, so the result changes once CreateWindows has made
    // them.
    if (m_pSpin)
        text.right -= Scale(CZynRibbonEditSpinButton::Width);
    // A rectangle 24 high loses (24 - 16 + 1) / 2 = 4 at top and bottom for text 16 high. Before
    // CalcSize has run the height may still be 0, and the rectangle stays as it is.
    if (m_nTextHeight > 0 && m_nTextHeight < text.Height())
        text.DeflateRect(0, (text.Height() - m_nTextHeight + 1) / 2);
    return text;
}

void CZynRibbonEdit::OnRectChanged(CDC* dc)
{
    CZynRibbonButton::OnRectChanged(dc);
    // PlaceWindows works from the rectangles that PlaceBox sets, so the order matters.
    PlaceBox();
    PlaceWindows();
}

void CZynRibbonEdit::OnFontChanged()
{
    CZynRibbonButton::OnFontChanged();
    ResetCachedSizes();
    if (m_pEdit && GetFont())
        m_pEdit->SetFont(GetFont());
}

// --- Windows

BOOL CZynRibbonEdit::CreateWindows()
{
    CWnd* host = GetParentWnd();
    if (!AfxGetSafeHwnd(host))
        return FALSE;
    auto edit = std::make_unique<CZynRibbonEditCtrl>(*this);
    constexpr DWORD alignments[] = {ES_LEFT, ES_CENTER, ES_RIGHT};
    // Values out of range are clamped to the ends of the array: -1 aligns left, 5 aligns right.
    const DWORD style = alignments[std::clamp(m_nTextAlign, 0, 2)] | (m_bReadOnly ? DWORD(ES_READONLY) : 0);
    if (!edit->CreateIn(host, style, GetFont()))
        return FALSE;
    if (m_nTextLimit > 0)
        edit->LimitText(m_nTextLimit);
    edit->ReplaceText(GetShownText(m_strEditText));
    // The member is set only after the window exists. If creation fails, it stays null and the
    // next PlaceWindows tries again.
    m_pEdit = std::move(edit);
    if (m_bSpinButtons) {
        m_pSpin = std::make_unique<CZynRibbonEditSpinButton>(*this);
        // A box without its spin or clear button still works, so a failure here just drops the
        // button.
        if (!m_pSpin->CreateIn(host, *m_pEdit, m_nSpinMin, m_nSpinMax))
            m_pSpin = nullptr;
    }
    if (m_bSearchMode) {
        m_pClear = std::make_unique<CZynRibbonEditClearButton>(*this);
        if (!m_pClear->CreateIn(host))
            m_pClear = nullptr;
    }
    // The new windows take over the state of the element, which may have been disabled before they
    // existed.
    OnEnable(!IsDisabled());
    return TRUE;
}

void CZynRibbonEdit::PlaceWindows()
{
    if (m_rect.IsRectEmpty() || IsShownCollapsed() || !HasEditBox()) {
        ShowChildWindows(FALSE);
        return;
    }
    if (!m_pEdit && !CreateWindows())
        return;
    // Computed after CreateWindows, as the text gets narrower when there are spin buttons.
    const CRect text = GetTextRect();
    auto place = [](CWnd& window, const CRect& rect) {
        window.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOZORDER | SWP_NOACTIVATE);
    };
    place(*m_pEdit, text);
    m_pEdit->ShowWindow(SW_SHOWNOACTIVATE);
    if (m_pSpin) {
        CRect buttons = Shrunk(m_rectCommand, Scale(2));
        place(*m_pSpin, CutRight(buttons, Scale(CZynRibbonEditSpinButton::Width)));
        m_pSpin->ShowWindow(SW_SHOWNOACTIVATE);
    }
    // The clear button is only moved here. ShowClearButton decides whether it is seen, and it has
    // to follow the ShowWindow of the edit, whose visibility it asks for.
    if (m_pClear)
        place(*m_pClear, Shrunk(GetIconRect(), Scale(2)));
    ShowClearButton();
}

void CZynRibbonEdit::ShowClearButton()
{
    if (m_pClear && m_pEdit)
        m_pClear->ShowWindow(m_pEdit->IsWindowVisible() && !m_strEditText.IsEmpty() ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynRibbonEdit::ShowChildWindows(BOOL show)
{
    if (!m_pEdit)
        return;
    // A request to show is ignored where the element has no room or is collapsed.
    show = show && !m_rect.IsRectEmpty() && !IsShownCollapsed();
    m_pEdit->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    if (m_pSpin)
        m_pSpin->ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
    ShowClearButton();
}

CWnd* CZynRibbonEdit::GetHostedWindow() const
{
    return m_pEdit.get();
}

void CZynRibbonEdit::DestroyChildWindows()
{
    m_pSpin = nullptr;
    m_pClear = nullptr;
    m_pEdit = nullptr;
    // Without a window nobody can be typing, whether or not a loss of focus was reported.
    m_bEditing = FALSE;
}

// They are made anew where they have been seen.
void CZynRibbonEdit::ResetChildWindows()
{
    // Asked before the windows are gone. Hidden ones are not replaced here; PlaceWindows makes
    // them with the new options when they are needed.
    const BOOL wasShown = m_pEdit && m_pEdit->IsWindowVisible();
    DestroyChildWindows();
    if (wasShown)
        PlaceWindows();
}

void CZynRibbonEdit::Redraw()
{
    CZynRibbonButton::Redraw();
    if (m_pEdit && m_pEdit->IsWindowVisible())
        m_pEdit->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW);
}

void CZynRibbonEdit::OnEnable(BOOL enable)
{
    const WeakRef<CZynRibbonEdit> self(this);
    if (!enable && m_bEditing && !IsInPopup())
        ribbon::GiveFocusBack(GetOwnerRibbonBar()); // the next keys would reach nobody
    // The change of focus runs foreign handlers, which may have removed this element.
    if (!self)
        return;
    for (CWnd* window :
         {static_cast<CWnd*>(m_pEdit.get()), static_cast<CWnd*>(m_pSpin.get()), static_cast<CWnd*>(m_pClear.get())})
        if (AfxGetSafeHwnd(window))
            window->EnableWindow(enable);
}

// --- Drawing

void CZynRibbonEdit::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    CZynDpiContextScope dpi(GetParentWnd());
    // While it is typed in or focused, the box looks highlighted to the theme. The scope puts the
    // old value back at the end of the drawing.
    CZynValueScope hot(m_bHighlighted, !IsDisabled() && (m_bHighlighted || IsFocused() || m_bEditing));
    if (!IsShownCollapsed())
        DrawLabel(dc);
    // To the theme it is the box alone.
    CZynValueScope rect(m_rect, GetBoxRect());
    if (m_bTabRowElement || (IsQATCopy() && !m_bSimplified)) // there the text fills the box
        m_rect.bottom--;
    // Both get their own value: the scopes are there to restore them on leaving, after the changes
    // below.
    CZynValueScope command(m_rectCommand, m_rectCommand), menu(m_rectMenu, m_rectMenu);
    // The theme sees no menu area while it fills the box and draws the border, so box and drop
    // button get one common frame. The rectangle returns in between and before DrawDropButton,
    // which need it.
    const CRect drop = std::exchange(m_rectMenu, CRect(0, 0, 0, 0));
    theme.FillRibbonButton(dc, this);
    m_rectMenu = drop;
    // With an edit window the text is painted by that window, and drawing it here as well would
    // double it.
    if (!IsShownCollapsed() && !m_pEdit)
        DrawBoxContent(dc);
    if (IsShownCollapsed() || ShowsSearchIcon())
        DrawSearchIcon(dc, GetIconRect());
    m_rectMenu.SetRectEmpty();
    theme.DrawRibbonButtonBorder(dc, this);
    m_rectMenu = drop;
    DrawDropButton(dc);
    if (IsShownCollapsed() && IsFocused())
        CZynGdiPainter(*dc).DrawDottedRect(m_rect, RGB(0x7F, 0x7F, 0x7F));
}

void CZynRibbonEdit::DrawLabel(CDC* dc)
{
    if (IsQATCopy() || m_nPanelRowMode != NoRow)
        return;
    CRect label = m_rect;
    label.right = m_rectCommand.left - m_sizeMargin.cx;
    label.left += m_sizeMargin.cx;
    if (const CSize image = GetImageSize(TRUE); image.cx > 0) {
        // CutLeft also moves label.left past the image, so what remains is the room for the text.
        DrawImage(dc, TRUE, Centered(image, CutLeft(label, image.cx)));
        label.left += m_sizeMargin.cx;
    }
    if (m_bCompact || m_strText.IsEmpty())
        return;
    CString text = m_strText;
    ReplaceShortcutText(text);
    DrawElementText(dc, text, label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS,
                    IsDisabled() ? Theme().GetRibbonDisabledColor(TRUE) : NoColor);
}

void CZynRibbonEdit::DrawBoxText(CDC* dc, const CString& text, COLORREF color)
{
    // DT_NOPREFIX shows an ampersand in the text as it was typed instead of underlining the next
    // letter.
    UINT format = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS;
    if (!m_bListRow)
        format |= m_nTextAlign == AlignCenter ? UINT(DT_CENTER) : m_nTextAlign == AlignRight ? UINT(DT_RIGHT) : 0;
    CRect rect = GetTextRect();
    // Left and right are those of the edit window, but the text is centered in the full height of
    // the box.
    rect.top = m_rectCommand.top;
    rect.bottom = m_rectCommand.bottom;
    DrawElementText(dc, text, rect, format, color);
}

void CZynRibbonEdit::DrawBoxContent(CDC* dc)
{
    const BOOL prompt = m_strEditText.IsEmpty();
    CZynVisualManager& theme = *CZynVisualManager::GetInstance();
    DrawBoxText(dc, prompt ? m_strPrompt : m_strEditText,
                theme.GetRibbonComboTextColor(this, m_bHighlighted, IsDisabled(), prompt));
}

void CZynRibbonEdit::DrawSearchIcon(CDC* dc, CRect rect)
{
    CZynCommonTools::DrawSearchIcon(dc, rect.left, rect.top, rect.right, rect.bottom, !IsDisabled(), GetParentWnd(),
                                    TRUE, TRUE);
}

// The text, and a small box with a caret.
void CZynRibbonEdit::DrawInCustomizeList(CDC* dc, const CString& text, CRect rect, int imageWidth, BOOL)
{
    CZynValueScope disabled(m_bDisabled, m_bListDisabledLook), inList(m_bDrawingInList, TRUE);
    // The changes to look and image source last only for this drawing.
    CZynValueScope source(m_nImageSource, m_nImageSource ? m_nImageSource : 1);
    const CRect image = CutLeft(rect, imageWidth);
    if (const CSize size = GetImageSize(TRUE); size.cx > 0)
        DrawImage(dc, TRUE, Centered(size, image));
    // In a row 20 high the box takes 40 at the right end and is 36 by 16 after shrinking. The text
    // gets what is left between image and box.
    const CRect box = Shrunk(CutRight(rect, 2 * rect.Height()), 2);
    dc->DrawText(text, Shrunk(rect, Scale(3), 0), GetListTextFormat());

    const CZynSystemInfo& info = SystemInfo();
    CZynGdiPainter(*dc).DrawRect(box, info.m_clrWindow, info.m_clrBtnShadow);
    if (GetDropButtonWidth() > 0) {
        CRect rest = box;
        CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::ChevronDown, CutRight(rest, Scale(15)),
                                      CZynGlyphImages::VariantForBackground(info.m_clrWindow));
        return;
    }
    const COLORREF color = m_bDisabled ? info.m_clrGrayText : info.m_clrWindowText;
    // Three bars one pixel thick form the caret: top, bottom and stem. It is 4 lower than the box,
    // which leaves 2 free above and below.
    const CRect caret = Centered(CSize(Scale(5), box.Height() - 4), box);
    dc->FillSolidRect(CRect(caret.left, caret.top, caret.right, caret.top + 1), color);
    dc->FillSolidRect(CRect(caret.left, caret.bottom - 1, caret.right, caret.bottom), color);
    dc->FillSolidRect(Centered(CSize(1, caret.Height()), caret), color);
}

// --- Mouse, keyboard, focus

BOOL CZynRibbonEdit::OnMouseButtonDown(CPoint point)
{
    const WeakRef<CZynRibbonEdit> self(this);
    CZynBaseRibbonElement::OnMouseButtonDown(point);
    // The label belongs to the box; a press in the box is the edit's own.
    if (self && m_pEdit && !IsDisabled() && !IsShownCollapsed())
        OnSetFocus(TRUE);
    return FALSE;
}

BOOL CZynRibbonEdit::OnMouseButtonUp(CPoint)
{
    if (IsShownCollapsed() && !IsDisabled())
        ToggleExpanded();
    return TRUE;
}

void CZynRibbonEdit::ToggleExpanded()
{
    if (!IsCollapsed())
        return;
    m_bExpanded = !m_bExpanded;
    // The new layout comes before the focus: it gives the box its room and its window, and
    // OnSetFocus does nothing without a visible edit.
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        bar->ForceRecalcLayout();
    if (m_bExpanded)
        OnSetFocus(TRUE);
}

BOOL CZynRibbonEdit::OnClickOutside(CPoint point)
{
    if (m_rect.PtInRect(point) || !m_bEditing || m_bFocused)
        return FALSE;
    OnSetFocus(FALSE);
    return TRUE;
}

void CZynRibbonEdit::OnHighlight(BOOL)
{
    if (m_pEdit && m_pEdit->IsWindowVisible())
        m_pEdit->Invalidate();
}

void CZynRibbonEdit::OnMoveInWindow()
{
    CWnd* host = GetParentWnd();
    CPoint point;
    ::GetCursorPos(&point);
    // Converts the position on the screen to the client area of the host, because WM_MOUSEMOVE
    // carries client coordinates.
    host->ScreenToClient(&point);
    host->SendMessage(WM_MOUSEMOVE, 0, MAKELPARAM(point.x, point.y));
}

void CZynRibbonEdit::OnSetFocus(BOOL on)
{
    if (CZynPopupMenu* popup = on && m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr; AfxGetSafeHwnd(popup))
        popup->StopAnimation(); // the fields come with its end, the next keys are for this one
    if (!m_pEdit || !m_pEdit->IsWindowVisible())
        return;
    if (on) {
        m_pEdit->SetFocus();
        // Checked again, since handlers of the focus change may have destroyed the windows.
        if (m_pEdit)
            m_pEdit->SetSel(0, -1);
    } else if (m_bEditing) {
        CWnd* host = m_pEdit->GetParent();
        if (auto* bar = DYNAMIC_DOWNCAST(CZynRibbonBar, host))
            bar->SkipKeyTipsOnFocus();
        else if (CZynPopupMenu* popup = m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr;
                 AfxGetSafeHwnd(popup)) {
            if (popup->IsFloaty()) {
                // A floaty popup does not take the focus itself; it goes back by way of the ribbon
                // bar.
                ribbon::GiveFocusBack(GetOwnerRibbonBar());
                return;
            }
            host = popup; // which knows what to do with keys
        }
        if (host)
            host->SetFocus();
    }
}

void CZynRibbonEdit::LeaveEdit()
{
    if (m_pEdit)
        m_pEdit->SendNothing();
    if (CZynPopupMenu* popup = m_pParentMenu ? m_pParentMenu->GetPopupMenu() : nullptr;
        popup && !popup->IsFloaty() && !DoesNotCloseParentPopup()) {
        // Posted, not sent, so that the popup and this element still exist while the rest of the
        // method runs.
        popup->PostMessage(WM_CLOSE);
        if (CZynRibbonBar* bar = GetOwnerRibbonBar(); bar && CWnd::GetFocus() == bar)
            ribbon::GiveFocusBack(bar); // the key tips have led here
        return;
    }
    ribbon::GiveFocusBack(GetOwnerRibbonBar());
}

BOOL CZynRibbonEdit::OnKeyTipPressed(BOOL menu)
{
    if (IsDisabled())
        return FALSE;
    if (m_rect.IsRectEmpty())
        return CZynBaseRibbonElement::OnKeyTipPressed(menu);
    // Expanding first lets the layout create the edit window that is asked for below.
    if (IsShownCollapsed())
        ToggleExpanded();
    const WeakRef<CZynRibbonEdit> self(this);
    if (CZynRibbonBar* bar = GetOwnerRibbonBar())
        bar->HideKeyTips();
    if (!self)
        return TRUE;
    if (m_pEdit && !menu) {
        if (CZynRibbonPanel* panel = m_pParentMenu ? GetParentPanel() : nullptr)
            panel->SetFocused(this); // Tab goes on from here
        if (self)
            OnSetFocus(TRUE);
        return TRUE;
    }
    // With an edit window this point is reached only for the key tip of the menu, and the panel is
    // left out.
    CZynRibbonPanel* panel = m_pEdit ? nullptr : GetParentPanel();
    if (panel)
        panel->SetFocused(this); // Escape closes the list and leads back to it, as to a button
    if (self)
        DropDown();
    // FALSE comes only from a box without an edit window that stands in a panel; the other ways
    // through DropDown give TRUE.
    return !panel;
}

// --- Copies and screen readers

void CZynRibbonEdit::CopyFrom(const CZynBaseRibbonElement& other)
{
    CZynRibbonButton::CopyFrom(other);
    const auto* edit = DYNAMIC_DOWNCAST(CZynRibbonEdit, &other);
    if (!edit)
        return;
    // The old windows were made with the old options. They are dropped here and come back through
    // PlaceWindows with the copied ones.
    DestroyChildWindows();
    m_strEditText = edit->m_strEditText;
    m_strPrompt = edit->m_strPrompt;
    m_bSearchMode = edit->m_bSearchMode;
    m_bInlineCompletion = edit->m_bInlineCompletion;
    m_bFixedWidth = edit->m_bFixedWidth;
    m_nWidth = edit->m_nWidth;
    m_nRowWidth = edit->m_nRowWidth;
    m_nMaxWidth = edit->m_nMaxWidth;
    m_nTextAlign = edit->m_nTextAlign;
    m_nTextLimit = edit->m_nTextLimit;
    m_bReadOnly = edit->m_bReadOnly;
    m_bSpinButtons = edit->m_bSpinButtons;
    m_nSpinMin = edit->m_nSpinMin;
    m_nSpinMax = edit->m_nSpinMax;
    m_bSuggestions = edit->m_bSuggestions;
    m_clrSuggestionText = edit->m_clrSuggestionText;
    m_clrSuggestionFill = edit->m_clrSuggestionFill;
    m_bKeepAccelerators = edit->m_bKeepAccelerators;
}

BOOL CZynRibbonEdit::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    CZynRibbonButton::SetAccData(parent, data);
    // A box without a label is announced by its prompt.
    if (data.m_strName.IsEmpty()) {
        data.m_strName = m_strPrompt;
        ReplaceShortcutText(data.m_strName, FALSE, TRUE);
    }
    data.m_strValue = m_strEditText;
    data.m_strDefaultAction.Empty();
    const BOOL button = IsMenuAreaHighlighted(); // the one beside the text
    data.m_nRole = button ? ROLE_SYSTEM_PUSHBUTTON : ROLE_SYSTEM_TEXT;
    // The first match wins: disabled comes before the drop button, and that before typing.
    // Invisible and read-only are added to whichever was chosen.
    data.m_nState = IsDisabled() ? STATE_SYSTEM_UNAVAILABLE
                    : button     ? 0
                    : m_bEditing ? STATE_SYSTEM_FOCUSABLE | STATE_SYSTEM_FOCUSED
                                 : STATE_SYSTEM_FOCUSABLE;
    if (m_rect.IsRectEmpty())
        data.m_nState |= STATE_SYSTEM_INVISIBLE;
    if (m_bReadOnly)
        data.m_nState |= STATE_SYSTEM_READONLY;
    return TRUE;
}
