// Labels, images, colours and fonts of tabs.

#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "menus/ZynBaseTabWnd.h"
#include "theme/ZynVisualManager.h"

// --- Labels

CString CZynBaseTabWnd::GetTabLabel(int nIndex) const
{
    CString strLabel;
    GetTabLabel(nIndex, strLabel);
    return strLabel;
}

BOOL CZynBaseTabWnd::GetTabLabel(int nIndex, CString& strLabel) const
{
    strLabel.Empty();
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    if (pTab->m_bLabelHidden)
        return TRUE;
    strLabel = pTab->m_strLabel;
    CWnd* pWnd = pTab->GetWnd();
    if (!strLabel.IsEmpty() && AfxGetSafeHwnd(pWnd) && GetSafeHwnd() && IsOfClass(GetParent(), "CZynTabbedControlBar"))
        GetUILanguageManager()->TranslateString(strLabel, CZynUILanguageManager::ControlBar, pWnd);
    return TRUE;
}

BOOL CZynBaseTabWnd::SetTabLabel(int nIndex, const CString& strLabel)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab || strLabel.IsEmpty())
        return FALSE;
    pTab->m_strLabel = strLabel;
    SetToolText(*pTab);
    CWnd* pWnd = GetTabWnd(nIndex);
    if (AfxGetSafeHwnd(pWnd) && !IsMDITabGroup())
        pWnd->SetWindowText(strLabel);
    RecalcLayout();
    if (nIndex == m_nActiveTab)
        OnActiveLabelChanged();
    return TRUE;
}

void CZynBaseTabWnd::SetToolText(const CZynTabRecord& tab)
{
    if (AfxGetSafeHwnd(m_pToolTip))
        m_pToolTip->UpdateTipText(m_bToolTipCallback ? LPSTR_TEXTCALLBACKW : LPCTSTR(tab.m_strLabel), this,
                                  tab.m_nTabId);
}

void CZynBaseTabWnd::SetTooltipCallbackMode(BOOL bCallback)
{
    if (!m_bToolTipCallback == !bCallback)
        return;
    m_bToolTipCallback = bCallback;
    if (!AfxGetSafeHwnd(m_pToolTip))
        return;
    for (const auto& pTab : m_tabs)
        SetToolText(*pTab);
    RecalcLayout();
}

BOOL CZynBaseTabWnd::IsTabLabelHidden(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && pTab->m_bLabelHidden;
}

BOOL CZynBaseTabWnd::SetTabLabelHidden(int nIndex, BOOL bHidden, void* pData)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    pTab->m_bLabelHidden = bHidden;
    pTab->m_pLabelData = pData;
    return TRUE;
}

// --- Images

int CZynBaseTabWnd::GetTabIcon(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab ? pTab->m_nImage : -1;
}

BOOL CZynBaseTabWnd::SetTabIcon(int nIndex, int nImage)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    pTab->SetIcon(nullptr);
    pTab->m_nImage = nImage;
    return TRUE;
}

BOOL CZynBaseTabWnd::SetTabHicon(int nIndex, HICON hIcon)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return FALSE;
    pTab->SetIcon(hIcon);
    pTab->m_nImage = -1;
    if (!hIcon)
        return TRUE;
    CSize size = CZynCommonTools::GetIconSize(hIcon), sizeSmall = CZynCommonTools::GetSmallIconSize(this);
    m_sizeImage.cx = std::max({m_sizeImage.cx, size.cx, sizeSmall.cx});
    m_sizeImage.cy = std::max({m_sizeImage.cy, size.cy, sizeSmall.cy});
    RecalcTabsHeight();
    return TRUE;
}

HICON CZynBaseTabWnd::GetTabHicon(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab ? pTab->m_hIcon : nullptr;
}

BOOL CZynBaseTabWnd::HasImage(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab && (pTab->m_hIcon || (pTab->m_nImage != -1 && GetPlainImageList()));
}

BOOL CZynBaseTabWnd::SetImageList(UINT nResourceId, int cx, COLORREF clrTransparent)
{
    ImageResource resource{nResourceId, AfxGetResourceHandle(), cx, clrTransparent};
    if (!LoadImages(resource))
        return FALSE;
    m_imageResource = m_bScaleImages ? resource : ImageResource();
    RecalcTabsHeight();
    return TRUE;
}

BOOL CZynBaseTabWnd::LoadImages(const ImageResource& resource)
{
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(resource.cx, resource.cx);
    strip.m_clrTransparent = resource.clrTransparent;
    strip.m_nThemeKind = ZYN_IMAGES_TABS;
    if (!strip.Load(resource.nId, resource.hInstance))
        return FALSE;
    if (m_bScaleImages)
        strip.Scale(CZynCommonTools::GetDpiScale(this), FALSE);
    ClearImageList();
    if (!strip.ExportToImageList(m_images))
        return FALSE;
    m_sizeImage = strip.GetImageSize();
    return TRUE;
}

BOOL CZynBaseTabWnd::SetImageList(HIMAGELIST hImageList)
{
    ClearImageList();
    m_imageResource = ImageResource();
    m_hOuterImages = hImageList;
    CImageList* pList = CImageList::FromHandle(hImageList);
    IMAGEINFO info{};
    if (!pList || !pList->GetImageInfo(0, &info))
        return FALSE;
    m_sizeImage = CRect(info.rcImage).Size();
    RecalcTabsHeight();
    return TRUE;
}

void CZynBaseTabWnd::ClearImageList()
{
    m_images.DeleteImageList();
    m_imagesThemed.DeleteImageList();
    m_hOuterImages = nullptr;
}

void CZynBaseTabWnd::ResetIconImages()
{
    ClearImageList();
    m_iconIndexes.clear();
}

CImageList* CZynBaseTabWnd::GetPlainImageList() const
{
    if (m_images.GetSafeHandle())
        return const_cast<CImageList*>(&m_images);
    return m_hOuterImages ? CImageList::FromHandle(m_hOuterImages) : nullptr;
}

CImageList* CZynBaseTabWnd::GetImageList() const
{
    CImageList* pList = GetPlainImageList();
    if (!pList || !m_bThemedImages)
        return pList;
    if (!m_imagesThemed.GetSafeHandle()) {
        CZynImageStrip strip;
        strip.m_nThemeKind = ZYN_IMAGES_TABS;
        if (!strip.CreateFromImageList(*pList) || !strip.IsDarkLook(TRUE))
            return pList;
        strip.InvertLightness();
        if (!strip.ExportToImageList(m_imagesThemed))
            return pList;
    }
    return &m_imagesThemed;
}

int CZynBaseTabWnd::GetAnimationImageCount()
{
    CZynImageStrip* pImages = GetAnimationImages();
    return pImages ? pImages->GetCount() : 0;
}

BOOL CZynBaseTabWnd::DrawTabAnimationImage(CDC* pDC, int nIndex, int x, int y, int cx, int cy)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    CZynImageStrip* pImages = GetAnimationImages();
    if (!pTab || pTab->m_nFrame < 0 || !pImages)
        return FALSE;
    return pImages->DrawEx(pDC, CRect(CPoint(x, y), CSize(cx, cy)), pTab->m_nFrame, CZynImageStrip::AlignCenter,
                           CZynImageStrip::AlignCenter);
}

// --- Colours

COLORREF CZynBaseTabWnd::GetTabTextColor(int nIndex) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    return pTab ? pTab->m_clrText : COLORREF(-1);
}

BOOL CZynBaseTabWnd::SetTabTextColor(int nIndex, COLORREF color)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (pTab)
        pTab->m_clrText = color;
    return pTab != nullptr;
}

COLORREF CZynBaseTabWnd::GetTabBkColor(int nIndex) const
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return COLORREF(-1);
    if (pTab->m_clrBack != COLORREF(-1) || !m_bAutoColor || m_autoColors.empty())
        return pTab->m_clrBack;
    // From now on the tab keeps its colour, wherever it moves.
    size_t nColor = m_insertPosition == AtEnd ? size_t(nIndex) : m_nNextColor++;
    return pTab->m_clrBack = m_autoColors[nColor % m_autoColors.size()];
}

BOOL CZynBaseTabWnd::SetTabBkColor(int nIndex, COLORREF color)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (pTab)
        pTab->m_clrBack = color;
    return pTab != nullptr;
}

COLORREF CZynBaseTabWnd::GetTabBkColorForDraw(int nIndex) const
{
    COLORREF color = GetTabBkColor(nIndex);
    if (color != COLORREF(-1) && m_bAutoColor && (IsOneNoteStyle() || IsVS2005Style() || IsRoundedStyle()) &&
        m_bVisualManagerStyle && (m_bDarkColors || SystemInfo().m_bDarkTabColors) &&
        CZynGdiPainter::IsDarkColor(SystemInfo().m_clrWindow))
        return CZynGdiPainter::InvertLightness(color);
    return color;
}

void CZynBaseTabWnd::ResetTabColors(BOOL bBackgroundOnly)
{
    for (const auto& pTab : m_tabs) {
        pTab->m_clrBack = COLORREF(-1);
        if (!bBackgroundOnly)
            pTab->m_clrText = COLORREF(-1);
    }
}

BOOL CZynBaseTabWnd::HasTabColors() const
{
    for (int i = 0; i < GetTabsNum(); i++)
        if (GetTabBkColor(i) != COLORREF(-1))
            return TRUE;
    return FALSE;
}

void CZynBaseTabWnd::InitAutoColors()
{
    if (!m_bDefaultColors)
        return;
    if (SystemInfo().m_nBitsPerPixel > 8)
        m_autoColors = {RGB(174, 210, 245), RGB(253, 228, 142), RGB(143, 228, 151), RGB(255, 162, 169),
                        RGB(231, 162, 225), RGB(142, 228, 234), RGB(255, 195, 159), RGB(246, 169, 220),
                        RGB(179, 197, 240), RGB(214, 190, 242), RGB(228, 199, 177), RGB(185, 227, 117),
                        RGB(153, 224, 203), RGB(103, 224, 188), RGB(241, 169, 169), RGB(218, 220, 241)};
    else
        m_autoColors = {RGB(0, 255, 0), RGB(0, 255, 255), RGB(255, 0, 255), RGB(192, 192, 192), RGB(255, 255, 0)};
}

void CZynBaseTabWnd::EnableAutoColor(BOOL bEnable)
{
    m_bAutoColor = bEnable;
    if (!bEnable)
        ResetTabColors();
    m_nNextColor = 0;
    InitAutoColors();
    RefreshLayout();
}

void CZynBaseTabWnd::SetAutoColors(const std::vector<COLORREF>& colors)
{
    ResetTabColors();
    m_nNextColor = 0;
    m_bDefaultColors = colors.empty();
    m_autoColors = colors;
    InitAutoColors();
    RefreshLayout();
}

void CZynBaseTabWnd::SetActiveTabColor(COLORREF color)
{
    m_clrActiveTab = color;
    m_brActiveTab.DeleteObject();
    m_brActiveTab.CreateSolidBrush(GetActiveTabColor());
}

COLORREF CZynBaseTabWnd::GetActiveTabColor() const
{
    if (m_clrActiveTab != COLORREF(-1))
        return m_clrActiveTab;
    COLORREF color = SystemInfo().m_clrActiveTab;
    return color != COLORREF(-1) ? color : SystemInfo().m_clrWindow;
}

COLORREF CZynBaseTabWnd::GetActiveTabTextColor() const
{
    if (m_clrActiveTabText != COLORREF(-1))
        return m_clrActiveTabText;
    COLORREF color = SystemInfo().m_clrActiveTabText;
    return color != COLORREF(-1) ? color : SystemInfo().m_clrWindowText;
}

int CZynBaseTabWnd::GetTabBadge(int nIndex, COLORREF& color, int& nAlignment) const
{
    const CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return 0;
    color = pTab->m_clrBadge;
    nAlignment = pTab->m_nBadgeAlignment;
    return pTab->m_nBadge;
}

void CZynBaseTabWnd::SetTabBadge(int nIndex, int nNumber, COLORREF color, int nAlignment)
{
    CZynTabRecord* pTab = GetTab(nIndex);
    if (!pTab)
        return;
    pTab->m_nBadge = nNumber;
    pTab->m_clrBadge = color;
    pTab->m_nBadgeAlignment = nAlignment;
    InvalidateTab(nIndex);
}

// --- Sizes and fonts

BOOL CZynBaseTabWnd::IsSlantedStyle() const
{
    return IsVS2005Style() || (IsOneNoteStyle() && CZynVisualManager::GetInstance()->IsTabStyleSupported());
}

BOOL CZynBaseTabWnd::IsInPropertySheet() const
{
    if (!m_bIsDlgControl || !GetSafeHwnd())
        return FALSE;
    return IsOfClass(GetParent(), "CZynPropertySheet");
}

int CZynBaseTabWnd::GetTabBorderSize() const
{
    return m_nTabsHeight > 0 ? m_nBorderSize : 0;
}

void CZynBaseTabWnd::SetTabBorderSize(int nSize, BOOL bRepaint)
{
    if (nSize == -1)
        nSize = 2;
    if (nSize == m_nBorderSize)
        return;
    m_nBorderSize = nSize;
    RecalcLayout();
    if (bRepaint && GetSafeHwnd())
        RedrawWindow();
}

void CZynBaseTabWnd::RecalcTabsHeight()
{
    int nOffset = 0;
    int nText = GetTextHeight(nOffset) + 7 - nOffset;
    m_nTabsHeight = std::max(m_sizeImage.cy > 0 ? int(m_sizeImage.cy) + 7 : 0, nText);
}

int CZynBaseTabWnd::GetTextHeight(int& nOffset) const
{
    HFONT hFont = m_hFont;
    if (CZynCommonTools::ValidateFont(hFont) && hFont) {
        CClientDC dc(const_cast<CZynBaseTabWnd*>(this));
        CFont* pOld = dc.SelectObject(CFont::FromHandle(hFont));
        TEXTMETRIC tm;
        dc.GetTextMetrics(&tm);
        dc.SelectObject(pOld);
        nOffset = CZynCommonTools::ScaleByDpi(4, this);
        return tm.tmHeight + nOffset;
    }
    if (m_bMediumFont) {
        int nHeight = CZynCommonTools::GetMediumTextHeight(this);
        nOffset = nHeight / 4;
        return nHeight;
    }
    nOffset = CZynCommonTools::GetTextMargin(this);
    return CZynCommonTools::GetTextHeight(this);
}

CFont* CZynBaseTabWnd::GetTabFont() const
{
    HFONT hFont = m_hFont;
    if (CZynCommonTools::ValidateFont(hFont) && hFont)
        return CFont::FromHandle(hFont);
    if (m_bMediumFont || IsSlidingBoxStyle())
        return CZynCommonTools::GetMediumFont(this);
    return CZynCommonTools::GetRegularFont(this);
}

CRect CZynBaseTabWnd::GetTabImageRect(CRect rectTab, CSize sizeImage, BOOL bRightAligned) const
{
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    int x = bRightAligned ? rectTab.right - nMargin - sizeImage.cx : rectTab.left + nMargin;
    return CRect(CPoint(x, rectTab.top + (rectTab.Height() - sizeImage.cy) / 2), sizeImage);
}

CRect CZynBaseTabWnd::GetTabTextRect(CRect rectTab, CSize sizeImage) const
{
    int nMargin = CZynCommonTools::ScaleByDpi(m_nTabMargin, this);
    rectTab.DeflateRect(nMargin, 0);
    if (sizeImage.cx > 0)
        rectTab.left += sizeImage.cx + nMargin;
    return rectTab;
}

// --- Settings

void CZynBaseTabWnd::RefreshLayout()
{
    if (!GetSafeHwnd())
        return;
    RecalcTabsHeight();
    RecalcLayout();
    RedrawWindow();
}

void CZynBaseTabWnd::SetLocation(Location location)
{
    m_location = location;
    RecalcLayout();
    if (GetSafeHwnd() && GetParent())
        GetParent()->RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_UPDATENOW | RDW_ALLCHILDREN);
}

void CZynBaseTabWnd::SetSingleTabHidden(BOOL bHide)
{
    if (!m_bHideSingleTab == !bHide)
        return;
    m_bHideSingleTab = bHide;
    if (GetSafeHwnd())
        RecalcLayout();
}

void CZynBaseTabWnd::SetMediumFont(BOOL bMedium)
{
    m_bMediumFont = bMedium;
    RefreshLayout();
}

void CZynBaseTabWnd::SetLabelsNoPrefix(BOOL bNoPrefix, BOOL bRedraw)
{
    m_bNoPrefix = bNoPrefix;
    if (bRedraw && GetSafeHwnd())
        RedrawWindow();
}

void CZynBaseTabWnd::SetDarkColorVariant(BOOL bDark)
{
    m_bDarkColors = bDark;
    if (GetSafeHwnd())
        RedrawWindow();
}

// --- Messages

void CZynBaseTabWnd::OnSysColorChange()
{
    CZynWnd::OnSysColorChange();
    InitAutoColors();
    m_imagesThemed.DeleteImageList();
}

LRESULT CZynBaseTabWnd::OnSetFont(WPARAM wParam, LPARAM lParam)
{
    LRESULT lResult = CZynWnd::OnSetFont(wParam, lParam);
    if (LOWORD(lParam)) {
        RefreshLayout();
        OnTabFontChanged();
    }
    return lResult;
}

LRESULT CZynBaseTabWnd::OnDpiChangedAfterParent(WPARAM, LPARAM)
{
    Default();
    if (m_imageResource.nId)
        LoadImages(ImageResource(m_imageResource));
    if (!SystemInfo().m_bSuppressPostedDpi)
        PostMessage(ZYLM_POSTDPICHANGED);
    return 0;
}

LRESULT CZynBaseTabWnd::OnPostDpiChanged(WPARAM, LPARAM)
{
    BOOL bFromList = FALSE;
    CSize size(0, 0);
    for (const auto& pTab : m_tabs) {
        bFromList |= pTab->m_nImage != -1;
        if (pTab->m_hIcon) {
            CSize sizeIcon = CZynCommonTools::GetIconSize(pTab->m_hIcon);
            size.cx = std::max(size.cx, sizeIcon.cx);
            size.cy = std::max(size.cy, sizeIcon.cy);
        }
    }
    if (!bFromList)
        m_sizeImage = size;
    RefreshLayout();
    return 0;
}

LRESULT CZynBaseTabWnd::OnChangeVisualManager(WPARAM, LPARAM)
{
    m_imagesThemed.DeleteImageList();
    if (m_bAutoColor)
        RedrawWindow();
    return 0;
}
