#include "menus/ZynOutlookBarToolBar.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynOutlookWnd.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_SERIAL(CZynOutlookCustomizeButton, CCustomizeButton, 1)

CZynPopupMenu* CZynOutlookCustomizeButton::CreatePopupMenu(CZynPopupMenu* parent)
{
    CZynPopupMenu* menu = CCustomizeButton::CreatePopupMenu(parent);
    if (!menu || !m_pOutlookWnd)
        return menu;
    if (menu->GetMenuItemCount() > 0)
        menu->InsertSeparator();
    if (!m_pOutlookWnd->IsToolBarOnly()) {
        CZynToolbarMenuButton more(CZynOutlookBarToolBar::ShowMoreCommand, nullptr, -1, u"Show More Buttons");
        CZynToolbarMenuButton fewer(CZynOutlookBarToolBar::ShowFewerCommand, nullptr, -1, u"Show Fewer Buttons");
        more.SetStyle(m_pOutlookWnd->CanShowMorePageButtons() ? 0 : UINT(Disabled));
        fewer.SetStyle(m_pOutlookWnd->CanShowFewerPageButtons() ? 0 : UINT(Disabled));
        menu->InsertItem(more);
        menu->InsertItem(fewer);
    }
    menu->InsertItem(
        CZynToolbarMenuButton(CZynOutlookBarToolBar::OptionsCommand, nullptr, -1, u"Navigation Pane Options..."));
    return menu;
}

BOOL CZynOutlookCustomizeButton::TakesMenuCommand(UINT command)
{
    if (!m_pOutlookWnd || command < CZynOutlookBarToolBar::ShowMoreCommand ||
        command > CZynOutlookBarToolBar::OptionsCommand)
        return CCustomizeButton::TakesMenuCommand(command);
    m_pOutlookWnd->PostMessage(WM_COMMAND, command); // the bar is made anew by it
    return TRUE;
}

void CZynOutlookCustomizeButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL,
                                        BOOL)
{
    if (rect.IsRectEmpty())
        return;
    FillBackground(dc, rect, highlight || IsDroppedDown());
    COLORREF color = Theme().GetToolbarButtonTextColor(this, IsPressed() ? Marked : highlight ? Hot : Normal);
    // While bars are customized it rests; beside a theme's grey texts glyphs may be white.
    const int variant =
        CZynToolBar::m_bCustomizeMode ? int(CZynGlyphImages::Gray) : CZynGlyphImages::VariantForText(color);
    if (m_pOutlookWnd && m_pOutlookWnd->IsToolBarOnly()) {
        const int dot = CZynCommonTools::ScaleByDpi(4, m_pOutlookWnd);
        CZynGdiPainter painter(*dc);
        for (int i = -1; i <= 1; i++) {
            const CPoint corner = rect.CenterPoint() + CPoint(2 * dot * i - dot / 2, -dot / 2);
            painter.DrawEllipse(CRect(corner, CSize(dot, dot)), color, color);
        }
        return;
    }
    CSize size = CZynGlyphImages::GetSize();
    CRect glyphRect = rect;
    glyphRect.DeflateRect(0, (rect.Height() - 2 * size.cy) / 2);
    CRect upperRect = glyphRect, lowerRect = glyphRect;
    upperRect.bottom = lowerRect.top = glyphRect.CenterPoint().y;
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::More, upperRect, variant);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, lowerRect, variant);
}

IMPLEMENT_DYNAMIC(CZynOutlookBarToolBar, CZynToolBar)

BEGIN_MESSAGE_MAP(CZynOutlookBarToolBar, CZynToolBar)
ON_WM_SETCURSOR()
END_MESSAGE_MAP()

CZynOutlookBarToolBar::CZynOutlookBarToolBar(CZynOutlookWnd& owner) : m_owner(owner)
{
    m_bLocked = TRUE;
    m_bVisualManagerStyle = TRUE;
    m_bDrawBorders = Theme().IsShortcutToolbarFlat();
}

void CZynOutlookBarToolBar::OnChangeVisualManager()
{
    m_bDrawBorders = Theme().IsShortcutToolbarFlat();
    CZynToolBar::OnChangeVisualManager();
}

CSize CZynOutlookBarToolBar::GetIconSize() const
{
    CSize size = m_owner.GetToolbarImageSize();
    return size.cx > 0 ? size : CSize(CZynCommonTools::ScalePointByDpi(16, 16, &m_owner));
}

CSize CZynOutlookBarToolBar::CalcCellSize()
{
    return GetIconSize() + CSize(CZynCommonTools::ScalePointByDpi(16, 10, &m_owner));
}

// Images belong to the pages as they were added, wherever the user has put them since.
static int GetPageImage(const CZynOutlookWnd& owner, int page)
{
    int image = 0;
    for (int id = 1; image < owner.GetTabsNum(); id++) {
        const int tab = owner.GetTabByID(id);
        if (tab == page)
            break;
        image += tab != -1;
    }
    return image;
}

void CZynOutlookBarToolBar::Fill()
{
    m_bFillLater = m_pCustomizeButton && m_pCustomizeButton->IsDroppedDown();
    if (m_bFillLater)
        return; // the menu would go with its button, under the user's hand
    RemoveAllButtons();
    m_pages.clear();
    CZynImageStrip& images = m_LockedImages.m_images;
    images.Clear();
    images.m_sizeImage = GetIconSize();
    SetLockedSizes(CalcCellSize(), GetIconSize(), TRUE);
    for (int i = 0; i < m_owner.GetTabsNum(); i++) {
        CRect rect;
        if (!m_owner.GetTabRect(i, rect) || !rect.IsRectEmpty())
            continue;
        int image = -1;
        CImageList* own = m_owner.GetToolbarImageList();
        const int ownImage = own ? GetPageImage(m_owner, i) : 0;
        if (own && ownImage < own->GetImageCount()) {
            HICON listed = own->ExtractIcon(ownImage);
            image = images.AddIcon(listed, TRUE);
            ::DestroyIcon(listed);
        } else if (HICON icon = m_owner.GetTabHicon(i)) {
            image = images.AddIcon(icon, TRUE);
        } else if (CImageList* list = m_owner.GetTabIcon(i) >= 0 ? m_owner.GetImageList() : nullptr) {
            HICON listed = list->ExtractIcon(m_owner.GetTabIcon(i));
            image = images.AddIcon(listed, TRUE);
            ::DestroyIcon(listed);
        }
        InsertButton(
            CZynToolbarButton(FirstPageCommand + UINT(m_pages.size()), image, m_owner.GetPageLabel(i), FALSE, TRUE));
        m_pages.push_back(m_owner.GetTab(i)->m_nTabId);
    }
    auto customize = std::make_unique<CZynOutlookCustomizeButton>();
    customize->m_pOutlookWnd = &m_owner;
    customize->SetMessageWnd(&m_owner); // it knows the state of the menu's items, the frame doesn't
    if (InsertButtonObject(customize.get()) != -1)
        m_pCustomizeButton = customize.release();
    LayoutButtons();
    Invalidate();
}

// The customize button stands at the right end with the pages before it; in a collapsed pane only it has room. Pages
// without room are found in its menu.
void CZynOutlookBarToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || !m_pCustomizeButton)
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    const CSize size = CalcCellSize();
    m_pCustomizeButton->m_lstHidden.RemoveAll();
    const int width = std::min<int>(size.cx, std::max(0, clientRect.Width() - 2));
    const int customize = m_owner.IsCollapsed() ? clientRect.left : clientRect.right - 2 - width;
    m_pCustomizeButton->SetRect(CRect(CPoint(customize, clientRect.top), CSize(width, size.cy)));

    const int count = int(m_pages.size());
    const int room = std::max(0, (customize - clientRect.left) / int(size.cx));
    const int shown = std::min(count, room);
    const bool fromLeft = m_owner.IsToolBarOnly(); // where the first pages stay, elsewhere the last ones
    const int first = fromLeft ? 0 : count - shown;
    int x = fromLeft ? clientRect.left : customize - shown * size.cx;
    for (int i = 0; i < count; i++) {
        CZynToolbarButton* button = GetButton(i);
        const BOOL visible = i >= first && i < first + shown;
        button->m_bHiddenByLayout = !visible;
        button->SetRect(visible ? CRect(CPoint(x, clientRect.top), size) : CRect(0, 0, 0, 0));
        if (visible)
            x += size.cx;
        else
            m_pCustomizeButton->m_lstHidden.AddTail(button);
    }
    UpdateTooltips();
}

BOOL CZynOutlookBarToolBar::OnSetCursor(CWnd* window, UINT hit, UINT message)
{
    CPoint point;
    ::GetCursorPos(&point);
    ScreenToClient(&point);
    if (hit != HTCLIENT || HitTest(point) == -1)
        return CZynToolBar::OnSetCursor(window, hit, message);
    ::SetCursor(CZynCommonTools::GetDpiMetrics(this)->GetHandCursor());
    return TRUE;
}

BOOL CZynOutlookBarToolBar::OnButtonClicked(CZynToolbarButton* button)
{
    int buttonIndex = ButtonToIndex(button);
    if (buttonIndex < 0 || buttonIndex >= int(m_pages.size()))
        return CZynToolBar::OnButtonClicked(button);
    m_owner.SetActiveTab(m_owner.GetTabByID(m_pages[buttonIndex]));
    return TRUE;
}

void CZynOutlookBarToolBar::OnUpdateCmdUI(CFrameWnd*, BOOL)
{
    if (m_bFillLater)
        Fill();
    for (size_t i = 0; i < m_pages.size(); i++)
        if (CZynToolbarButton* button = GetButton(int(i)))
            if (BOOL active = m_owner.GetTabByID(m_pages[i]) == m_owner.GetActiveTab();
                !active == !!button->IsChecked())
                SetButtonStyle(int(i), active ? UINT(CZynToolbarButton::Checked) : 0);
}
