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

CZynPopupMenu* CZynOutlookCustomizeButton::CreatePopupMenu(CZynPopupMenu* pParent)
{
    CZynPopupMenu* pMenu = CCustomizeButton::CreatePopupMenu(pParent);
    if (!pMenu || !m_pOutlookWnd || m_pOutlookWnd->IsToolBarOnly())
        return pMenu;
    if (pMenu->GetMenuItemCount() > 0)
        pMenu->InsertSeparator();
    CZynToolbarMenuButton more(ShowMoreCommand, nullptr, -1, u"Show &More Buttons");
    CZynToolbarMenuButton fewer(ShowFewerCommand, nullptr, -1, u"Show &Fewer Buttons");
    more.SetStyle(m_pOutlookWnd->CanShowMorePageButtons() ? 0 : UINT(Disabled));
    fewer.SetStyle(m_pOutlookWnd->CanShowFewerPageButtons() ? 0 : UINT(Disabled));
    pMenu->InsertItem(more);
    pMenu->InsertItem(fewer);
    return pMenu;
}

BOOL CZynOutlookCustomizeButton::TakesMenuCommand(UINT nCommand)
{
    if (!m_pOutlookWnd || (nCommand != ShowMoreCommand && nCommand != ShowFewerCommand))
        return CCustomizeButton::TakesMenuCommand(nCommand);
    if (nCommand == ShowMoreCommand)
        m_pOutlookWnd->ShowMorePageButtons();
    else
        m_pOutlookWnd->ShowFewerPageButtons();
    return TRUE;
}

void CZynOutlookCustomizeButton::OnDraw(CDC* pDC, const CRect& rect, CZynImageStrip*, BOOL, BOOL, BOOL bHighlight, BOOL,
                                        BOOL)
{
    if (rect.IsRectEmpty())
        return;
    FillBackground(pDC, rect, bHighlight || IsDroppedDown());
    COLORREF color = CZynVisualManager::GetInstance()->GetToolbarButtonTextColor(this, IsPressed()  ? Marked
                                                                                       : bHighlight ? Hot
                                                                                                    : Normal);
    int nVariant = CZynGdiPainter::IsLightColor(color) ? CZynGlyphImages::White : CZynGlyphImages::Base;
    CSize size = CZynGlyphImages::GetSize();
    CRect rectGlyph = rect;
    rectGlyph.DeflateRect(0, (rect.Height() - 2 * size.cy) / 2);
    CRect rectUpper = rectGlyph, rectLower = rectGlyph;
    rectUpper.bottom = rectLower.top = rectGlyph.CenterPoint().y;
    CZynGlyphImages::DrawCentered(pDC, CZynGlyphImages::More, rectUpper, nVariant);
    CZynGlyphImages::DrawCentered(pDC, CZynGlyphImages::Down, rectLower, nVariant);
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
        int nImage = -1;
        if (HICON hIcon = m_owner.GetTabHicon(i)) {
            nImage = images.AddIcon(hIcon, TRUE);
        } else if (CImageList* pList = m_owner.GetTabIcon(i) >= 0 ? m_owner.GetImageList() : nullptr) {
            HICON hListed = pList->ExtractIcon(m_owner.GetTabIcon(i));
            nImage = images.AddIcon(hListed, TRUE);
            ::DestroyIcon(hListed);
        }
        InsertButton(
            CZynToolbarButton(FirstPageCommand + UINT(m_pages.size()), nImage, m_owner.GetPageLabel(i), FALSE, TRUE));
        m_pages.push_back(i);
    }
    auto pCustomize = std::make_unique<CZynOutlookCustomizeButton>();
    pCustomize->m_pOutlookWnd = &m_owner;
    if (InsertButtonObject(pCustomize.get()) != -1)
        m_pCustomizeButton = pCustomize.release();
    LayoutButtons();
    Invalidate();
}

// From the right edge to the left; pages without room are found in the menu.
void CZynOutlookBarToolBar::LayoutButtons()
{
    if (!GetSafeHwnd() || !m_pCustomizeButton)
        return;
    CRect rectClient;
    GetClientRect(rectClient);
    CSize size = CalcCellSize();
    m_pCustomizeButton->m_lstHidden.RemoveAll();
    int x = rectClient.right - 2 - size.cx;
    m_pCustomizeButton->SetRect(CRect(CPoint(x, rectClient.top), size));
    for (int i = int(m_pages.size()) - 1; i >= 0; i--) {
        CZynToolbarButton* pButton = GetButton(i);
        x -= size.cx;
        BOOL bRoom = x >= rectClient.left;
        pButton->m_bHiddenByLayout = !bRoom;
        pButton->SetRect(bRoom ? CRect(CPoint(x, rectClient.top), size) : CRect(0, 0, 0, 0));
        if (!bRoom)
            m_pCustomizeButton->m_lstHidden.AddHead(pButton);
    }
    UpdateTooltips();
}

BOOL CZynOutlookBarToolBar::OnButtonClicked(CZynToolbarButton* pButton)
{
    int nButton = ButtonToIndex(pButton);
    if (nButton < 0 || nButton >= int(m_pages.size()))
        return CZynToolBar::OnButtonClicked(pButton);
    m_owner.SetActiveTab(m_pages[nButton]);
    return TRUE;
}

void CZynOutlookBarToolBar::OnUpdateCmdUI(CFrameWnd*, BOOL)
{
    for (size_t i = 0; i < m_pages.size(); i++)
        if (CZynToolbarButton* pButton = GetButton(int(i)))
            if (BOOL bActive = m_pages[i] == m_owner.GetActiveTab(); !bActive == !!pButton->IsChecked())
                SetButtonStyle(int(i), bActive ? UINT(CZynToolbarButton::Checked) : 0);
}
