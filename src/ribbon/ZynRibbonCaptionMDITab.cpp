/*
 * Measures, draws and runs the elements that show MDI documents as tabs in the ribbon's caption.
 * Each finds its container through its parent group, reads the settings there and hands
 * activating, dragging and closing back to it. A tab's OnDraw stores the close button's rectangle,
 * which the mouse handlers then test, so the button reacts only once it has been drawn. The
 * documents button offers its tabs as a sorted popup menu, and the new-tab button asks the frame
 * for a document.
 */
#include "ribbon/ZynRibbonCaptionMDITab.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "frames/ZynMDIFrameWnd.h"
#include "ribbon/ZynRibbonBar.h"
#include "ribbon/ZynRibbonCaptionMDITabs.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynRibbonCaptionMDITabsButton, CZynRibbonButton)
IMPLEMENT_DYNCREATE(CZynRibbonCaptionMDITab, CZynRibbonCaptionMDITabsButton)
IMPLEMENT_DYNCREATE(CZynRibbonCaptionMDINewTab, CZynRibbonCaptionMDITabsButton)
IMPLEMENT_DYNCREATE(CZynRibbonCaptionMDIDocumentsButton, CZynRibbonCaptionMDITabsButton)
IMPLEMENT_DYNCREATE(CZynRibbonMDITabsTitle, CZynRibbonLabel)

namespace
{

constexpr int Margin = 4; // in pixels at 96 DPI
// Must be above 0, because TrackPopupMenuEx with TPM_RETURNCMD returns 0 when nothing is chosen.
constexpr int FirstMenuCommand = 100;

// Compares top-level windows, so a bar inside a nested frame counts as active together with the
// outer frame.
BOOL IsFrameActive(const CZynRibbonBar* bar)
{
    const CFrameWnd* frame = bar->GetFrame();
    return frame && frame->GetTopLevelFrame() == CWnd::GetActiveWindow();
}

} // namespace

// --- What they share

CZynRibbonCaptionMDITabs* CZynRibbonCaptionMDITabsButton::GetTabs() const
{
    // Gives null without a parent group and also when the parent is a group of another kind, so
    // callers have to test the result.
    return DYNAMIC_DOWNCAST(CZynRibbonCaptionMDITabs, m_pParentGroup);
}

const CZynMDITabsParams& CZynRibbonCaptionMDITabsButton::GetParams() const
{
    // Static because a reference is returned: the defaults must outlive the call. They apply while
    // the element is in no container.
    static const CZynMDITabsParams usual;
    const CZynRibbonCaptionMDITabs* tabs = GetTabs();
    return tabs ? tabs->GetParams() : usual;
}

COLORREF CZynRibbonCaptionMDITabsButton::GetTextColor() const
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // NoColor means that the theme has no colour of its own for this, and the system's window text
    // colour takes its place.
    const COLORREF color = bar ? Theme().GetRibbonCaptionTextColor(bar, IsFrameActive(bar)) : NoColor;
    return color == NoColor ? SystemInfo().m_clrWindowText : color;
}

CSize CZynRibbonCaptionMDITabsButton::GetCloseButtonSize(BOOL onlyWhenShown) const
{
    // Asks with reserve set. The size is therefore zero only for an element that cannot get a
    // close button under the present settings, not for one whose button is merely not shown now.
    if (onlyWhenShown && !HasCloseButton(TRUE))
        return CSize(0, 0);
    if (Theme().IsRibbonMdiTabFlat())
        return ScaleSize(10, 10);
    // Needs a measured text. At 96 DPI a text 20 high gives a button of 20 by 20, and one 12 high
    // gives 16 by 16.
    const int side = std::max<int>(m_sizeText.cy, Scale(16));
    return CSize(side, side);
}

// The colour of what stands on it.
COLORREF CZynRibbonCaptionMDITabsButton::FillHot(CDC* dc)
{
    // Paints nothing unless the element is highlighted or pressed; the caller then draws on the
    // bare caption in its text colour.
    const COLORREF color = IsHighlighted() || IsPressed() ? Theme().FillRibbonCaptionButton(dc, this, m_rect) : NoColor;
    return color == NoColor ? GetTextColor() : color;
}

BOOL CZynRibbonCaptionMDITabsButton::SetAccData(CWnd* parent, CZynAccessibilityData& data)
{
    // The base fills the record first, so that the role set below is the one that stays.
    CZynRibbonButton::SetAccData(parent, data);
    data.m_nRole = ROLE_SYSTEM_PAGETAB;
    return TRUE;
}

// --- Tabs

CZynRibbonCaptionMDITab::CZynRibbonCaptionMDITab(HWND child, LPCTSTR label, int image) : m_hwndChild(child)
{
    m_strText = label;
    // Document names may contain an ampersand, which must show as it is and not mark a shortcut
    // letter.
    m_bNoPrefix = TRUE;
    m_nSmallImage = image;
    m_bTabRowElement = TRUE;
}

BOOL CZynRibbonCaptionMDITab::SetStartMode(BOOL)
{
    // The parameter is ignored: a tab starts in the intermediate form whatever its group asks for.
    m_bIntermediate = TRUE;
    m_bCompact = FALSE;
    return TRUE;
}

BOOL CZynRibbonCaptionMDITab::HasCloseButton(BOOL reserve) const
{
    // GetMediumSize asks with reserve set, so a tab keeps its width when its button comes and
    // goes; OnDraw asks for the present state. Both settings for active and hot tabs reach the
    // last line.
    switch (GetParams().m_nCloseButtons) {
    case CZynMDITabsParams::NoCloseButton: return FALSE;
    case CZynMDITabsParams::OnActiveTab: return reserve || m_bChecked;
    case CZynMDITabsParams::OnEveryTab: return TRUE;
    }
    return reserve || m_bChecked || m_bHighlighted;
}

CSize CZynRibbonCaptionMDITab::GetMediumSize(CDC* dc)
{
    // Has to come first, since m_sizeText is read below and in GetCloseButtonSize.
    MeasureText(dc);
    const int margin = Scale(Margin);
    const CSize image = m_nSmallImage >= 0 ? GetImageSize(TRUE) : CSize(0, 0);
    int width = m_sizeText.cx;
    if (image.cx > 0)
        width += margin + image.cx;
    if (HasCloseButton(TRUE))
        width += GetCloseButtonSize(FALSE).cx + 2 * margin;
    // At 96 DPI without theme padding, a text of 80, an image of 16 and a close button of 10 give
    // 80 + 20 + 18 + 8 = 126. A text of 200 gives 246, which the default limit cuts to 200.
    width += 2 * margin + 2 * Theme().GetRibbonMdiTabPadding().cx;
    // A limit under 10 pixels, such as 0, counts as no limit.
    if (const int limit = Scale(GetParams().m_nMaxTabWidth); limit >= Scale(10))
        width = std::min(width, limit);
    return CSize(width, std::max(m_sizeText.cy, image.cy) + margin + 2 * m_sizeMargin.cy);
}

void CZynRibbonCaptionMDITab::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    const int margin = Scale(Margin), padding = theme->GetRibbonMdiTabPadding().cx;
    const COLORREF filled = theme->FillRibbonMdiTab(dc, this);
    const COLORREF text = filled == NoColor ? GetTextColor() : filled;

    CRect rect = m_rect;
    rect.DeflateRect(padding + m_sizePadding.cx / 2 + margin, 0);
    if (m_nSmallImage >= 0) {
        const CSize image = GetImageSize(TRUE);
        // An image without room is left out, and the text then keeps the whole width.
        if (image.cx > 0 && image.cx < rect.Width()) {
            const CPoint corner(rect.left, rect.top + (rect.Height() - image.cy) / 2);
            DrawTabImage(dc, CRect(corner, image));
            rect.left += image.cx + margin;
        }
    }
    // Emptied at each drawing, because an empty rectangle contains no point and so a tab without a
    // button cannot be closed by a click on it.
    m_rectClose.SetRectEmpty();
    // The button must take less than half of the tab: 16 pixels fit on a tab of 34 but not on one
    // of 32.
    if (const CSize size = GetCloseButtonSize(FALSE); HasCloseButton(FALSE) && size.cx < m_rect.Width() / 2) {
        const CPoint corner(m_rect.right - margin - padding - size.cx,
                            m_rect.top + std::max<int>(0, (m_rect.Height() - size.cy) / 2));
        m_rectClose = CRect(corner, size);
        rect.right = m_rectClose.left - margin;
    }
    DrawElementText(dc, m_strText, rect, DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS, text);
    if (CZynRibbonCaptionMDITabs* tabs = GetTabs(); tabs && !m_rectClose.IsRectEmpty())
        tabs->DrawCloseButton(dc, this, m_rectClose, m_bCloseHot, m_bClosePressed, text);
    // The theme's second call draws over the finished content, while FillRibbonMdiTab lies beneath
    // it.
    theme->DrawRibbonMdiTab(dc, this);
}

void CZynRibbonCaptionMDITab::DrawTabImage(CDC* dc, CRect rect)
{
    CZynImageStrip* images = IsAnimating() && GetTabs() ? GetTabs()->GetAnimationImages() : nullptr;
    // The tab's own image serves as fallback when no animation runs, the container has no images
    // or the frame cannot be drawn.
    if (!images || !images->DrawEx(dc, rect, m_nFrame, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter))
        DrawImage(dc, TRUE, rect);
}

BOOL CZynRibbonCaptionMDITab::StartAnimation(int interval)
{
    if (IsAnimating())
        return FALSE;
    m_nFrame = 0;
    // The pulse takes seconds: 250 milliseconds become 0.25. Each pulse reaches ShowNextFrame
    // through the Animation member.
    m_animation.StartPulse(interval / 1000.0);
    return TRUE;
}

BOOL CZynRibbonCaptionMDITab::StopAnimation()
{
    if (!IsAnimating())
        return FALSE;
    m_animation.Stop();
    m_nFrame = -1;
    return TRUE;
}

void CZynRibbonCaptionMDITab::ShowNextFrame()
{
    const int images = GetTabs() ? GetTabs()->GetAnimationImageCount() : 0;
    // Wraps around, so three images run 0, 1, 2, 0. The maximum keeps the divisor from being 0
    // when there are no images.
    m_nFrame = (m_nFrame + 1) % std::max(1, images);
    Redraw();
}

// The frame may have more to say of a document than its name.
CString CZynRibbonCaptionMDITab::GetToolTipText()
{
    // Cleared first, or the description of an earlier call would stay beside a plain name.
    m_strDescription.Empty();
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    if (GetParams().m_bFrameToolTips && GetTabs() && AfxGetSafeHwnd(bar)) {
        auto* frame = DYNAMIC_DOWNCAST(CZynMDIFrameWnd, bar->GetTopLevelFrame());
        // Finds only a window object that already exists for the handle. For a closed document it
        // yields null, and the tab falls back to its name.
        auto* child = DYNAMIC_DOWNCAST(CMDIChildWnd, CWnd::FromHandlePermanent(m_hwndChild));
        CString text, description;
        if (frame && child && frame->GetTabToolTip(child, GetTabs()->IndexOf(this), text, description)) {
            m_strDescription = description;
            return text;
        }
    }
    // The name is worth a tooltip only when the tab shows it cut off.
    return m_bTruncated ? m_strText : CString();
}

void CZynRibbonCaptionMDITab::SetCloseState(BOOL hot, BOOL pressed)
{
    // Mouse moves call this again and again, so an unchanged state must not cause a redraw.
    if (m_bCloseHot == hot && m_bClosePressed == pressed)
        return;
    m_bCloseHot = hot;
    m_bClosePressed = pressed;
    RedrawRect(m_rectClose);
}

BOOL CZynRibbonCaptionMDITab::OnMouseButtonDown(CPoint point)
{
    CZynRibbonCaptionMDITabs* tabs = GetTabs();
    if (!tabs)
        return FALSE;
    if (m_rectClose.PtInRect(point)) {
        // Only arms the button; the document is closed on release, in OnMouseButtonUp.
        SetCloseState(TRUE, TRUE);
        return TRUE;
    }
    // Taken before the activation, which can run foreign code that destroys the bar or removes
    // this tab. The order of the tests below matters: the window first, then whether the container
    // still has the tab, and only then its settings.
    const HWND bar = GetOwnerRibbonBar()->GetSafeHwnd();
    tabs->ActivateTab(this);
    if (IsWindow(bar) && tabs->IndexOf(this) >= 0 && GetParams().m_bDrag)
        tabs->DragTab(point, this);
    return TRUE;
}

BOOL CZynRibbonCaptionMDITab::OnMouseButtonUp(CPoint point)
{
    // Worked out before the next line clears both flags. After CloseTab only this local is read,
    // as the tab may be gone by then.
    const BOOL close = m_bCloseHot && m_bClosePressed && m_rectClose.PtInRect(point);
    SetCloseState(FALSE, FALSE);
    if (close && GetTabs())
        GetTabs()->CloseTab(this);
    return close;
}

void CZynRibbonCaptionMDITab::OnMouseMoveOver(CPoint point)
{
    const BOOL over = m_rectClose.PtInRect(point);
    if (over && !m_bCloseHot && GetOwnerRibbonBar())
        GetOwnerRibbonBar()->HideToolTip();
    // The pressed state is kept, so moving off the close button and back within the tab before the
    // release still closes it.
    SetCloseState(over, m_bClosePressed);
}

void CZynRibbonCaptionMDITab::OnHighlight(BOOL on)
{
    // Leaving the tab disarms a close button that was pressed.
    if (!on)
        SetCloseState(FALSE, FALSE);
}

BOOL CZynRibbonCaptionMDITab::DoDefaultAction(BOOL)
{
    if (GetTabs())
        GetTabs()->ActivateTab(this);
    return GetTabs() != nullptr;
}

// --- A new document

void CZynRibbonCaptionMDINewTab::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    const COLORREF color = FillHot(dc);
    Theme().DrawRibbonMdiNewTabGlyph(dc, this, m_rect, color);
}

BOOL CZynRibbonCaptionMDINewTab::OnMouseButtonUp(CPoint)
{
    m_bHighlighted = FALSE;
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    // Needs a bar with a window inside a CZynMDIFrameWnd; otherwise the click returns FALSE.
    auto* frame = DYNAMIC_DOWNCAST(CZynMDIFrameWnd, AfxGetSafeHwnd(bar) ? bar->GetTopLevelFrame() : nullptr);
    return frame && frame->CreateNewDocument();
}

// --- The list of documents

void CZynRibbonCaptionMDIDocumentsButton::AddTab(CZynRibbonCaptionMDITab* tab)
{
    // A tab that is listed already is not added twice.
    for (int i = 0; i < GetTabCount(); ++i)
        if (m_arTabs[i] == tab)
            return;
    m_arTabs.Add(tab);
}

void CZynRibbonCaptionMDIDocumentsButton::OnDraw(CDC* dc)
{
    if (m_rect.IsRectEmpty())
        return;
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    FillHot(dc);
    theme->DrawRibbonMdiDocumentsGlyph(dc, this, m_rect);
}

BOOL CZynRibbonCaptionMDIDocumentsButton::OnMouseButtonUp(CPoint point)
{
    OnClick(point);
    return TRUE;
}

BOOL CZynRibbonCaptionMDIDocumentsButton::DoDefaultAction(BOOL)
{
    OnClick(m_rect.CenterPoint());
    return TRUE;
}

void CZynRibbonCaptionMDIDocumentsButton::OnClick(CPoint)
{
    CZynRibbonBar* bar = GetOwnerRibbonBar();
    CZynRibbonCaptionMDITabs* tabs = GetTabs();
    if (!AfxGetSafeHwnd(bar) || !tabs || m_arTabs.IsEmpty())
        return;
    // Copies of label and handle instead of tab pointers, since the tabs can change while the menu
    // runs its own message loop.
    struct Entry {
        CString label;
        HWND child;
        BOOL active;
    };
    std::vector<Entry> entries;
    for (int i = 0; i < GetTabCount(); ++i)
        entries.push_back({m_arTabs[i]->GetText(), m_arTabs[i]->m_hwndChild, m_arTabs[i]->IsChecked()});
    // Ignores case, and the stable sort leaves documents of the same name in the order of their
    // tabs.
    std::stable_sort(entries.begin(), entries.end(),
                     [](const Entry& a, const Entry& b) { return a.label.CompareNoCase(b.label) < 0; });

    CMenu menu;
    menu.CreatePopupMenu();
    for (size_t i = 0; i < entries.size(); ++i) {
        CString label = entries[i].label;
        // A menu takes a single ampersand as a shortcut mark, so "R&D" must go in as "R&&D" to be
        // shown unchanged.
        label.Replace(u"&", u"&&");
        menu.AppendMenu(MF_STRING | (entries[i].active ? UINT(MF_CHECKED) : 0), FirstMenuCommand + i, label);
    }
    CPoint corner(m_rect.left, m_rect.bottom + 1);
    bar->ClientToScreen(&corner);
    const HWND window = bar->GetSafeHwnd();
    m_bMenuShown = TRUE;
    Redraw();
    const int command = TrackPopupMenuEx(menu, TPM_RETURNCMD | TPM_NONOTIFY, corner.x, corner.y, window, nullptr);
    // The bar can be destroyed while the menu is open, and this element with it, so only the local
    // handle is used until the window is known to exist.
    if (!IsWindow(window))
        return;
    m_bMenuShown = FALSE;
    Redraw();
    // Command 102 is entry 2 of the sorted list, and 0 means cancelled. The tab is looked up
    // afresh by its window, and a document closed meanwhile activates nothing.
    if (const size_t index = size_t(command - FirstMenuCommand); command && index < entries.size())
        if (CZynRibbonCaptionMDITab* tab = tabs->GetTab(tabs->GetTabFromHwnd(entries[index].child)))
            tabs->ActivateTab(tab);
}

// --- The title

int CZynRibbonMDITabsTitle::DrawElementText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color)
{
    rect.DeflateRect(Scale(Margin) / 2, 0);
    if (CZynRibbonBar* bar = GetOwnerRibbonBar(); AfxGetSafeHwnd(bar)) {
        // Replaces the colour passed in, because the caption's colour depends on whether the frame
        // is active. The caller's colour is used only without a bar window.
        color = Theme().GetRibbonCaptionTextColor(bar, IsFrameActive(bar));
        if (color == NoColor)
            color = SystemInfo().m_clrWindowText;
    }
    return CZynRibbonLabel::DrawElementText(dc, text, rect, format | DT_END_ELLIPSIS, color);
}
