// The list paints itself whole; the system's way item by item is not used.

#include <algorithm>

#include "controls/ControlBorder.h"
#include "controls/ZynListBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynUILanguageManager.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);
constexpr COLORREF NotSet = 0xFF000000;
constexpr int Margin = 4;
constexpr int Centered = 6;
constexpr int PinPadding = 10;

int Scale(int nValue, const CWnd* pWnd)
{
    return CZynCommonTools::ScaleByDpi(nValue, pWnd);
}

}

// What holds for all items of one painting.
struct CZynListBox::ListLook {
    COLORREF clrText = 0;
    BOOL bHotHighlight = FALSE;
    BOOL bFocused = FALSE;
    BOOL bFocusDrawn = FALSE;
    std::vector<int> arSelected;
};

void CZynListBox::OnPaint()
{
    if (!IsOwnerDraw()) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    CZynMemoryDC dcMemory(dc, this);
    DoPaint(&dcMemory.GetDC());
}

LRESULT CZynListBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!IsOwnerDraw() || !(lParam & PRF_CLIENT))
        return Default();
    DoPaint(CDC::FromHandle(HDC(wParam)));
    return 0;
}

BOOL CZynListBox::OnEraseBkgnd(CDC* pDC)
{
    return IsOwnerDraw() || CListBox::OnEraseBkgnd(pDC);
}

void CZynListBox::OnNcPaint()
{
    Default();
    if (!m_bVisualManagerStyle && !m_bOnGlass)
        return;
    const CZynValueScope alpha(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
    PaintControlBorder(this);
}

LRESULT CZynListBox::OnPrint(WPARAM wParam, LPARAM lParam)
{
    const LRESULT lResult = Default();
    if (m_bVisualManagerStyle || m_bOnGlass)
        PrintControlBorder(this, wParam, lParam, m_bOnGlass);
    return lResult;
}

void CZynListBox::DoPaint(CDC* pDC)
{
    const CZynDpiContextScope scope(this);
    if (m_bToolTipsDirty || GetScrollPos(SB_VERT) != m_nLastScrollPos) {
        m_bToolTipsDirty = FALSE;
        m_nLastScrollPos = GetScrollPos(SB_VERT);
        UpdateToolTips();
    }

    ListLook look;
    look.clrText = SystemInfo().m_clrWindowText;
    look.bHotHighlight = IsHotHighlightOn();
    look.bFocused = ::GetFocus() == m_hWnd && m_bFocusRect;
    CRect rectClient;
    GetClientRect(rectClient);
    FillBackground(pDC, rectClient, look.clrText);

    CFont* pOldFont = pDC->SelectObject(GetItemFont());
    pDC->SetBkMode(TRANSPARENT);
    if (GetCount() == 0 && !m_strEmptyPrompt.IsEmpty()) {
        CRect rectPrompt = rectClient;
        rectPrompt.DeflateRect(10, 0);
        rectPrompt.top += std::min(rectClient.Height() / 3, 3 * CalcItemHeight());
        pDC->SetTextColor(look.clrText);
        pDC->DrawText(m_strEmptyPrompt, rectPrompt, DT_CENTER | DT_WORDBREAK);
    }

    if (!IsSelectionMultiple() || (GetStyle() & LBS_NOSEL)) {
        look.arSelected.push_back(GetCurSel());
    } else if (const int nSelected = GetSelCount(); nSelected > 0) {
        look.arSelected.resize(size_t(nSelected));
        GetSelItems(nSelected, look.arSelected.data());
    }
    for (int i = std::max(0, GetTopIndex()); i < GetCount(); ++i) {
        CRect rect;
        GetItemRect(i, rect);
        if (m_bMultiColumn ? rect.left > rectClient.right : rect.top > rectClient.bottom)
            break;
        rect.right = std::max(rect.right, rect.left + GetHorizontalExtent());
        if (!m_bMultiColumn && GetHorizontalExtent() > 0)
            rect.OffsetRect(-GetScrollPos(SB_HORZ) - rect.left, 0);
        rect.DeflateRect(2, 0);
        PaintItem(pDC, i, rect, look);
    }
    pDC->SelectObject(pOldFont);
}

BOOL CZynListBox::IsSelectedNow(int nIndex, const ListLook& look) const
{
    // The system commits a dragged selection when the mouse is released.
    if (m_nRangeStart >= 0 && ::GetKeyState(VK_CONTROL) >= 0 && ::GetKeyState(VK_SHIFT) >= 0)
        return nIndex >= std::min(m_nRangeStart, m_nRangeEnd) && nIndex <= std::max(m_nRangeStart, m_nRangeEnd);
    return std::ranges::find(look.arSelected, nIndex) != look.arSelected.end();
}

int CZynListBox::GetPinWidth() const
{
    return m_bHasPins ? int(CZynVisualManager::GetInstance()->GetMenuImageSize().cx) + PinPadding : 0;
}

void CZynListBox::PaintItem(CDC* pDC, int nIndex, CRect rect, ListLook& look)
{
    const BOOL bCaption = IsCaptionItem(nIndex);
    CRect rectPin(0, 0, 0, 0);
    if (m_bHasPins && !bCaption) {
        rectPin = rect;
        rectPin.left = rectPin.right - GetPinWidth();
        if (m_nVertAlign == 0)
            rectPin.bottom = rectPin.top + rectPin.Width();
        rect.right = rectPin.left;
    }
    const BOOL bSelected = IsSelectedNow(nIndex, look);
    const BOOL bHot = nIndex == m_nHotItem || (bSelected && look.bFocused);
    const BOOL bAlternate = !SystemInfo().IsHighContrastMode() && IsAlternateRow(nIndex);
    if (OnCustomDrawItem(pDC, nIndex, rect, rectPin, bHot, bSelected, bAlternate))
        return;

    COLORREF clrText = None;
    const BOOL bShowsHot = bHot && look.bHotHighlight && !m_bHotPin;
    if ((bSelected || bShowsHot) && !bCaption && !(GetStyle() & LBS_NOSEL)) {
        clrText = DrawItemSelection(pDC, nIndex, rect, bHot, bSelected, IsItemDisabled(nIndex), look.bFocusDrawn);
        if (bAlternate && !rectPin.IsRectEmpty())
            FillAlternateRow(pDC, nIndex, rectPin);
    } else if (bAlternate) {
        FillAlternateRow(pDC, nIndex, CRect(rect.left, rect.top, std::max(rect.right, rectPin.right), rect.bottom));
    }
    if (IsItemDisabled(nIndex))
        clrText = CZynVisualManager::GetInstance()->GetDisabledTextColor();
    if (clrText == None || clrText == NotSet)
        clrText = look.clrText;
    pDC->SetTextColor(clrText);
    m_clrDescription = None;
    DrawItemContent(pDC, rect, nIndex);
    PaintFocus(pDC, nIndex, rect, bHot, look);
    if (!rectPin.IsRectEmpty())
        PaintPin(pDC, nIndex, rectPin, look.clrText);
    if (nIndex == GetDragTargetIndex())
        pDC->InvertRect(CRect(rect.left, rect.top, rect.right, rect.top + 2));
}

void CZynListBox::PaintFocus(CDC* pDC, int nIndex, CRect rect, BOOL, ListLook& look)
{
    const DWORD dwStyle = GetStyle();
    if (!look.bFocused || look.bFocusDrawn || IsCaptionItem(nIndex) || (dwStyle & LBS_NOSEL) ||
        nIndex != (IsSelectionMultiple() ? GetCaretIndex() : GetCurSel()))
        return;
    if (!(dwStyle & LBS_MULTIPLESEL) && !look.arSelected.empty())
        return; // the selection shows where it is
    look.bFocusDrawn = TRUE;
    const COLORREF clrOldText = pDC->GetTextColor(), clrOldBack = pDC->GetBkColor();
    if (m_bVisualManagerStyle && CZynGdiPainter::IsLightColor(look.clrText)) {
        pDC->SetBkColor(SystemInfo().m_clrBarFace);
        pDC->SetTextColor(SystemInfo().m_clrBarShadow);
    }
    pDC->DrawFocusRect(rect);
    pDC->SetTextColor(clrOldText);
    pDC->SetBkColor(clrOldBack);
}

void CZynListBox::PaintPin(CDC* pDC, int nIndex, CRect rectPin, COLORREF clrText)
{
    const BOOL bFocused = m_bPinFocused && nIndex == GetCurSel();
    const BOOL bHot = ((m_bHotPin && nIndex == m_nHotItem) || bFocused) && GetDragTargetIndex() < 0;
    if (bHot) {
        BOOL bFocusDrawn = FALSE;
        const COLORREF clrHot = DrawItemSelection(pDC, nIndex, rectPin, TRUE, FALSE, FALSE, bFocusDrawn);
        if (clrHot != None && clrHot != NotSet)
            clrText = clrHot;
    }
    const BOOL bLight = GetRValue(clrText) > 192 && GetGValue(clrText) > 192 && GetBValue(clrText) > 192;
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const CRect rect = CZynCommonTools::AlignRect(rectPin, pManager->GetMenuImageSize(), CZynCommonTools::AlignCenter,
                                                  CZynCommonTools::AlignCenter);
    pManager->DrawPinGlyph(pDC, rect, IsItemPinned(nIndex), !bLight, bHot, FALSE, IsItemDisabled(nIndex));
}

// --- What derived lists may draw in their own way

void CZynListBox::FillBackground(CDC* pDC, CRect rect, COLORREF& clrText)
{
    if (m_bVisualManagerStyle)
        clrText = CZynVisualManager::GetInstance()->FillListBoxBackground(pDC, this, rect);
    else
        ::FillRect(*pDC, rect, ::GetSysColorBrush(COLOR_WINDOW));
}

COLORREF CZynListBox::DrawItemSelection(CDC* pDC, int nIndex, CRect rect, BOOL bHot, BOOL bSelected, BOOL,
                                        BOOL& bFocusDrawn)
{
    if (m_bVisualManagerStyle)
        return CZynVisualManager::GetInstance()->DrawListBoxItemSelection(pDC, this, nIndex, rect, bHot, bSelected);
    if (bSelected)
        ::FillRect(*pDC, rect, ::GetSysColorBrush(COLOR_HIGHLIGHT));
    if (bHot && m_bFocusRect) {
        pDC->DrawFocusRect(rect);
        bFocusDrawn = TRUE;
    }
    return bSelected ? ::GetSysColor(COLOR_HIGHLIGHTTEXT) : None;
}

void CZynListBox::FillAlternateRow(CDC* pDC, int, CRect rect)
{
    const COLORREF clr = CZynVisualManager::GetInstance()->GetListBoxItemFillColor(this);
    if (clr != None)
        CZynGdiPainter(*pDC).DrawRect(rect, clr, None);
}

void CZynListBox::DrawItemColorBar(CDC* pDC, CRect rect, int, COLORREF clr)
{
    CZynGdiPainter(*pDC).DrawRect(rect, clr, None);
}

void CZynListBox::DrawItemBadge(CDC* pDC, CRect rect, int, int nNumber, COLORREF clr)
{
    if (const int nSpare = rect.Height() - rect.Width(); nSpare > 0) // beside several lines
        rect.DeflateRect(0, nSpare / 2);
    CZynVisualManager::GetInstance()->DrawBadge(pDC, rect, nNumber, clr);
}

void CZynListBox::DrawItemContent(CDC* pDC, CRect rect, int nIndex)
{
    const BOOL bRight = (GetExStyle() & WS_EX_RIGHT) != 0;
    rect.left += CZynVisualManager::GetInstance()->GetListBoxSelectionInset(this);
    if (m_bHasColorBars) {
        CRect rectBar = rect;
        rectBar.right = rectBar.left + GetColorBarWidth();
        rect.left = rectBar.right;
        rectBar.DeflateRect(1, 1);
        if (const COLORREF clr = GetItemColor(nIndex); clr != None)
            DrawItemColorBar(pDC, rectBar, nIndex, clr);
    }
    (bRight ? rect.right : rect.left) += bRight ? -GetItemIndent(nIndex) : GetItemIndent(nIndex);

    CRect rectBadge(0, 0, 0, 0);
    if (const int nNumber = GetItemBadgeNumber(nIndex); nNumber > 0) {
        const int nSide = 8 + GetTextHeight();
        CSize size(nSide, m_nVertAlign == Centered ? rect.Height() : nSide);
        size = GetItemBadgeSize(size, nIndex, nNumber, rect.Size());
        size.cy = std::min(size.cy, LONG(rect.Height()));
        rectBadge = CRect(CPoint(bRight ? rect.left : rect.right - size.cx, rect.top), size);
        (bRight ? rect.left : rect.right) = bRight ? rectBadge.right : rectBadge.left;
    }

    const CString strText = GetShownText(nIndex);
    const UINT nFormat =
        DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS | (m_nVertAlign == Centered ? UINT(DT_VCENTER) : 0);
    if (IsCaptionItem(nIndex)) {
        PaintCaption(pDC, rect, nIndex, strText, nFormat);
    } else {
        if (m_bHasCheckBoxes) {
            const CRect rectCheck = GetCheckBoxRect(rect);
            PaintCheckBox(pDC, rectCheck, nIndex);
            rect.left = rectCheck.right;
        }
        DrawItemImage(pDC, rect, nIndex);
        PaintTexts(pDC, rect, nIndex, strText, nFormat);
    }
    if (!rectBadge.IsRectEmpty())
        DrawItemBadge(pDC, rectBadge, nIndex, GetItemBadgeNumber(nIndex), GetItemBadgeColor(nIndex));
}

CString CZynListBox::GetShownText(int nIndex)
{
    CString strText = GetItemText(nIndex);
    if (m_bTranslate && !(GetStyle() & LBS_SORT)) {
        struct {
            int nControl;
            CZynListBox* pList;
            int nItem;
        } context{GetDlgCtrlID(), this, nIndex};
        m_bTextsTranslated |=
            GetUILanguageManager()->TranslateString(strText, CZynUILanguageManager::ControlValue, &context);
    }
    return strText;
}

void CZynListBox::PaintCheckBox(CDC* pDC, CRect rect, int nIndex)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const BOOL bHot = m_bHotCheckBox && nIndex == m_nHotItem;
    const BOOL bEnabled = !IsItemDisabled(nIndex) && IsCheckEnabled(nIndex);
    if (IsRadioItem(nIndex))
        pManager->DrawRadioButton(pDC, rect, GetCheck(nIndex) != 0, bHot, FALSE, bEnabled);
    else
        pManager->DrawCheckBox(pDC, rect, GetCheck(nIndex), bHot, FALSE, bEnabled);
}

void CZynListBox::PaintCaption(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    CFont* pOldFont = m_bLargeCaptions ? pDC->SelectObject(GetCaptionFont()) : nullptr;
    TEXTMETRIC metrics;
    pDC->GetTextMetrics(&metrics);
    m_nCaptionTextHeight = metrics.tmHeight;
    if (pOldFont && rect.Height() < m_nCaptionTextHeight) {
        pDC->SelectObject(pOldFont);
        pOldFont = nullptr;
    }
    int nHeight = 0;
    if (!strText.IsEmpty()) {
        CRect rectText = rect;
        nHeight = DrawItemImage(pDC, rectText, nIndex);
        if (const COLORREF clr = GetItemTextColor(nIndex); clr != None)
            pDC->SetTextColor(clr);
        nHeight = std::max(nHeight, DrawItemText(pDC, rectText, nIndex, strText, nFormat));
    }
    if (pOldFont)
        pDC->SelectObject(pOldFont);
    const int y = std::min(int(rect.top + rect.bottom + nHeight) / 2, int(rect.bottom) - 1);
    const CRect rectLine(rect.left, y, rect.right - Scale(Margin, this) - 1, y + 1);
    if (pManager->UseDefaultSeparatorLook(this) && !SystemInfo().IsHighContrastMode())
        pManager->DrawControlSeparator(pDC, this, rectLine, TRUE);
    else
        CZynGdiPainter(*pDC).DrawRect(rectLine, SystemInfo().m_clrBtnShadow, None);
}

void CZynListBox::PaintTexts(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat)
{
    const BOOL bDescribed = m_bHasDescriptions && m_nDescriptionLines > 0;
    CFont* pOldFont = pDC->SelectObject(bDescribed || nIndex == m_nBoldItem ? GetBoldItemFont() : GetItemFont());
    if (!bDescribed) {
        DrawItemText(pDC, rect, nIndex, strText, nFormat);
        pDC->SelectObject(pOldFont);
        return;
    }
    CRect rectLine = rect;
    rectLine.DeflateRect(0, GetTextHeight() / 3);
    rectLine.bottom = rectLine.top + rectLine.Height() / (m_nDescriptionLines + 1);
    const int nTextHeight = DrawItemText(pDC, rectLine, nIndex, strText, nFormat);
    pDC->SelectObject(pOldFont);

    CString strDescription = GetItemDescription(nIndex);
    if (strDescription.IsEmpty())
        return;
    if (m_bTranslate)
        GetUILanguageManager()->TranslateString(strDescription, CZynUILanguageManager::MessageString);
    CRect rectDescription = rect;
    rectDescription.top = m_nVertAlign == Centered ? int(rectLine.bottom) : int(rect.top) + 2 + nTextHeight;
    DrawItemDescription(pDC, rectDescription, nIndex, strDescription, DT_WORDBREAK | DT_NOPREFIX | DT_END_ELLIPSIS);
}

CZynImageStrip* CZynListBox::GetStrip(BOOL bDisabled)
{
    return bDisabled && m_DisabledImages.GetCount() > 0 ? &m_DisabledImages
           : m_Images.GetCount() > 0                    ? &m_Images
                                                        : nullptr;
}

int CZynListBox::DrawItemImage(CDC* pDC, CRect& rect, int nIndex)
{
    const int nMargin = Scale(Margin, this);
    auto* pRecord = GetRecord(nIndex);
    const CSize size = GetImageSize();
    if (!pRecord || (pRecord->m_nImageIndex < 0 && !pRecord->m_hIcon && m_nIcons == 0) || size.cx == 0) {
        if (!IsCaptionItem(nIndex))
            rect.DeflateRect(nMargin, 0);
        return 0;
    }
    const BOOL bDescribed = m_bHasDescriptions && m_nDescriptionLines > 0;
    CRect rectImage(CPoint(rect.left + nMargin, rect.top + Scale(m_nDescriptionLines > 0 ? 4 : 1, this)), size);
    if (m_nVertAlign == Centered) {
        const BOOL bFirstLine = bDescribed && size.cy < rect.Height() / 2;
        const int nHeight = bFirstLine ? rect.Height() / (m_nDescriptionLines + 1) : rect.Height();
        rectImage.MoveToY(rect.top + std::max(0, (nHeight - int(size.cy)) / 2));
    }

    const BOOL bDisabled = IsItemDisabled(nIndex);
    CZynImageStrip* pStrip = GetStrip(bDisabled);
    if (pRecord->m_hIcon) {
        if (bDisabled && !pRecord->m_hIconDisabled)
            pRecord->m_hIconDisabled = CZynCommonTools::CreateGrayIcon(pRecord->m_hIcon);
        ::DrawIconEx(*pDC, rectImage.left, rectImage.top, bDisabled ? pRecord->m_hIconDisabled : pRecord->m_hIcon,
                     size.cx, size.cy, 0, nullptr, DI_NORMAL);
    } else if (pRecord->m_nImageIndex >= 0 && m_hImageList && !(bDisabled && pStrip)) {
        ImageList_Draw(m_hImageList, pRecord->m_nImageIndex, *pDC, rectImage.left, rectImage.top, ILD_TRANSPARENT);
    } else if (pRecord->m_nImageIndex >= 0 && pStrip) {
        pStrip->DrawEx(pDC, rectImage, pRecord->m_nImageIndex);
    }
    rect.left = rectImage.right + std::max(int(size.cx) / 3, 2 * nMargin);
    rect.right -= 2 * nMargin;
    return size.cy;
}

int CZynListBox::DrawItemText(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat)
{
    if (strText.IsEmpty())
        return 0;
    if (GetStyle() & LBS_USETABSTOPS) {
        if (m_arTabStops.empty()) {
            TEXTMETRIC metrics;
            pDC->GetTextMetrics(&metrics);
            m_arTabStops.push_back(8 * metrics.tmAveCharWidth);
        }
        const int nHeight = pDC->GetTextExtent(strText).cy;
        const int y = m_nVertAlign == Centered ? int(rect.top) + (rect.Height() - nHeight) / 2 : int(rect.top);
        pDC->TabbedTextOut(rect.left, y, strText, int(m_arTabStops.size()), m_arTabStops.data(), rect.left);
        return nHeight;
    }
    if (m_bPropertySheetList || m_bAutoToolTips) {
        CRect rectClient;
        GetClientRect(rectClient);
        const BOOL bCut = pDC->GetTextExtent(strText).cx > std::min(rect.right, rectClient.right) - rect.left;
        SetAutoToolTip(nIndex, bCut ? strText : CString());
    }
    if (GetExStyle() & WS_EX_RIGHT)
        nFormat |= DT_RIGHT;
    return pDC->DrawText(strText, rect, nFormat);
}

int CZynListBox::DrawItemDescription(CDC* pDC, CRect rect, int nIndex, const CString& strText, UINT nFormat)
{
    COLORREF clr = m_clrDescription;
    if ((clr == None || clr == NotSet) && !IsItemDisabled(nIndex) && !m_bPlainDescriptions && m_bVisualManagerStyle)
        clr = CZynVisualManager::GetInstance()->GetControlAccentColor(this);
    const COLORREF clrOld = pDC->GetTextColor();
    if (clr != None && clr != NotSet)
        pDC->SetTextColor(clr);
    if ((GetExStyle() & WS_EX_RIGHT) && !(GetStyle() & LBS_USETABSTOPS))
        nFormat |= DT_RIGHT;
    const int nHeight = pDC->DrawText(strText, rect, nFormat);
    pDC->SetTextColor(clrOld);
    return nHeight;
}
