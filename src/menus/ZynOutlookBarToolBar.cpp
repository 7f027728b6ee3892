#include "menus/ZynOutlookBarToolBar.h"

#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynGlyphImages.h"
#include "menus/ZynOutlookWnd.h"
#include "menus/ZynPopupMenu.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr UINT ShowMoreCommand = 61952, ShowFewerCommand = 61953, FirstPageCommand = 61955;

}

IMPLEMENT_SERIAL(CZynOutlookCustomizeButton, CCustomizeButton, 1)

CZynPopupMenu* CZynOutlookCustomizeButton::CreatePopupMenu(CZynPopupMenu* parent)
{
    CZynPopupMenu* menu = CCustomizeButton::CreatePopupMenu(parent);
    if (!menu || !m_pOutlookWnd || m_pOutlookWnd->IsToolBarOnly())
        return menu;
    if (menu->GetMenuItemCount() > 0)
        menu->InsertSeparator();
    CZynToolbarMenuButton more(ShowMoreCommand, nullptr, -1, u"Show &More Buttons");
    CZynToolbarMenuButton fewer(ShowFewerCommand, nullptr, -1, u"Show &Fewer Buttons");
    more.SetStyle(m_pOutlookWnd->CanShowMorePageButtons() ? 0 : UINT(Disabled));
    fewer.SetStyle(m_pOutlookWnd->CanShowFewerPageButtons() ? 0 : UINT(Disabled));
    menu->InsertItem(more);
    menu->InsertItem(fewer);
    return menu;
}

BOOL CZynOutlookCustomizeButton::TakesMenuCommand(UINT command)
{
    if (!m_pOutlookWnd || (command != ShowMoreCommand && command != ShowFewerCommand))
        return CCustomizeButton::TakesMenuCommand(command);
    if (command == ShowMoreCommand)
        m_pOutlookWnd->ShowMorePageButtons();
    else
        m_pOutlookWnd->ShowFewerPageButtons();
    return TRUE;
}

void CZynOutlookCustomizeButton::OnDraw(CDC* dc, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL highlight, BOOL,
                                        BOOL)
{
    if (rect.IsRectEmpty())
        return;
    FillBackground(dc, rect, highlight || IsDroppedDown());
    COLORREF color = CZynVisualManager::GetInstance()->GetToolbarButtonTextColor(this, IsPressed() ? Marked
                                                                                       : highlight ? Hot
                                                                                                   : Normal);
    int variant = CZynGdiPainter::IsLightColor(color) ? CZynGlyphImages::White : CZynGlyphImages::Base;
    CSize size = CZynGlyphImages::GetSize();
    CRect glyphRect = rect;
    glyphRect.DeflateRect(0, (rect.Height() - 2 * size.cy) / 2);
    CRect upperRect = glyphRect, lowerRect = glyphRect;
    upperRect.bottom = lowerRect.top = glyphRect.CenterPoint().y;
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::More, upperRect, variant);
    CZynGlyphImages::DrawCentered(dc, CZynGlyphImages::Down, lowerRect, variant);
}

IMPLEMENT_DYNAMIC(CZynOutlookBarToolBar, CZynToolBar)

CZynOutlookBarToolBar::CZynOutlookBarToolBar(CZynOutlookWnd& owner) : m_owner(owner)
{
    m_bLocked = TRUE;
    m_bVisualManagerStyle = TRUE;
}

CSize CZynOutlookBarToolBar::GetIconSize() const
{
    CSize size = m_owner.GetImageSize();
    return size.cx > 0 ? size : CSize(CZynCommonTools::ScalePointByDpi(16, 16, &m_owner));
}

CSize CZynOutlookBarToolBar::CalcCellSize()
{
    return GetIconSize() + CSize(CZynCommonTools::ScalePointByDpi(16, 10, &m_owner));
}

void CZynOutlookBarToolBar::Fill()
{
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
        if (HICON icon = m_owner.GetTabHicon(i)) {
            image = images.AddIcon(icon, TRUE);
        } else if (CImageList* list = m_owner.GetTabIcon(i) >= 0 ? m_owner.GetImageList() : nullptr) {
            HICON listed = list->ExtractIcon(m_owner.GetTabIcon(i));
            image = images.AddIcon(listed, TRUE);
            ::DestroyIcon(listed);
        }
        InsertButton(
            CZynToolbarButton(FirstPageCommand + UINT(m_pages.size()), image, m_owner.GetPageLabel(i), FALSE, TRUE));
        m_pages.push_back(i);
    }
    auto customize = std::make_unique<CZynOutlookCustomizeButton>();
    customize->m_pOutlookWnd = &m_owner;
    if (InsertButtonObject(customize.get()) != -1)
        m_pCustomizeButton = customize.release();
    LayoutButtons();
    Invalidate();
}

// From the right edge to the left; pages without room are found in the menu.
void CZynOutlookBarToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || !m_pCustomizeButton)
        return;
    CRect clientRect;
    GetClientRect(clientRect);
    CSize size = CalcCellSize();
    m_pCustomizeButton->m_lstHidden.RemoveAll();
    int x = clientRect.right - 2 - size.cx;
    m_pCustomizeButton->SetRect(CRect(CPoint(x, clientRect.top), size));
    for (int i = int(m_pages.size()) - 1; i >= 0; i--) {
        CZynToolbarButton* button = GetButton(i);
        x -= size.cx;
        BOOL room = x >= clientRect.left;
        button->m_bHiddenByLayout = !room;
        button->SetRect(room ? CRect(CPoint(x, clientRect.top), size) : CRect(0, 0, 0, 0));
        if (!room)
            m_pCustomizeButton->m_lstHidden.AddHead(button);
    }
    UpdateTooltips();
}

BOOL CZynOutlookBarToolBar::OnButtonClicked(CZynToolbarButton* button)
{
    int nButton = ButtonToIndex(button);
    if (nButton < 0 || nButton >= int(m_pages.size()))
        return CZynToolBar::OnButtonClicked(button);
    m_owner.SetActiveTab(m_pages[nButton]);
    return TRUE;
}

void CZynOutlookBarToolBar::OnUpdateCmdUI(CFrameWnd*, BOOL)
{
    for (size_t i = 0; i < m_pages.size(); i++)
        if (CZynToolbarButton* button = GetButton(int(i)))
            if (BOOL active = m_pages[i] == m_owner.GetActiveTab(); !active == !!button->IsChecked())
                SetButtonStyle(int(i), active ? UINT(CZynToolbarButton::Checked) : 0);
}
