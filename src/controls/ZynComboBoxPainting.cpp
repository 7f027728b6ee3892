// How a combo box looks: its face with border and button, and its items, on the face and in the list.

#include <algorithm>

#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "controls/ZynComboBox.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynMemoryDC.h"
#include "drawing/ZynPaintDC.h"
#include "theme/ZynVisualManager.h"

namespace
{

constexpr COLORREF None = COLORREF(-1);
constexpr int Margin = 4;
constexpr int ThemedListInset = 6; // beside the mark of the current item

int Scale(int nValue, const CWnd* pWnd)
{
    return CZynCommonTools::ScaleByDpi(nValue, pWnd);
}

class SavedDC
{
public:
    explicit SavedDC(CDC* pDC) : m_pDC(pDC), m_nSaved(pDC->SaveDC()) {}
    ~SavedDC() { m_pDC->RestoreDC(m_nSaved); }
    SavedDC(const SavedDC&) = delete;

private:
    CDC* m_pDC;
    int m_nSaved;
};

}

struct CZynComboBox::Face {
    CRect rect;
    BOOL bRTL;
    BOOL bThemed; // colours of the theme, which high contrast doesn't take
    CSize sizeCorner = CSize(0, 0);
    COLORREF clrOuter;
    COLORREF clrInner;

    BOOL IsRounded() const { return sizeCorner.cx > 0; }
};

// --- The whole combo box

void CZynComboBox::OnNcPaint()
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    if (SystemInfo().m_bNoComboPainting || (!m_bVisualManagerStyle && !m_bOnGlass)) {
        Default();
        return;
    }
    if (pManager->GetNcBorderWidth(this) < 0)
        return;
    CRect rect;
    GetWindowRect(rect);
    rect.OffsetRect(-rect.TopLeft());
    CWindowDC dc(this);
    pManager->DrawControlBorder(&dc, rect, this, m_bOnGlass);
}

BOOL CZynComboBox::OnEraseBkgnd(CDC* pDC)
{
    return m_bVisualManagerStyle || CComboBox::OnEraseBkgnd(pDC);
}

void CZynComboBox::OnPaint()
{
    const BOOL bPrompt = DrawsPrompt();
    if (SystemInfo().m_bNoComboPainting || (!m_bVisualManagerStyle && !m_bOnGlass && !bPrompt)) {
        Default();
        return;
    }
    CZynPaintDC dc(this);
    DoPaint(&dc, bPrompt);
}

LRESULT CZynComboBox::OnPrintClient(WPARAM wParam, LPARAM lParam)
{
    if (!(lParam & PRF_CLIENT))
        return 0;
    CDC* pDC = CDC::FromHandle(HDC(wParam));
    if (m_bPrinting) {
        if (!IsOwnerDraw())
            return Default();
        PrintSelectedItem(pDC);
        return 0;
    }
    const BOOL bPrompt = DrawsPrompt();
    if (GetKind() == CBS_SIMPLE || (!m_bVisualManagerStyle && !bPrompt))
        return Default();
    DoPaint(pDC, bPrompt);
    return 0;
}

void CZynComboBox::PrintSelectedItem(CDC* pDC)
{
    DRAWITEMSTRUCT draw = {};
    draw.CtlType = ODT_COMBOBOX;
    draw.CtlID = UINT(GetDlgCtrlID());
    draw.itemID = UINT(GetCurSel());
    draw.itemData = GetCurSel() < 0 ? 0 : CComboBox::GetItemData(GetCurSel());
    draw.itemAction = ODA_DRAWENTIRE;
    draw.itemState = ODS_COMBOBOXEDIT;
    if (::GetFocus() == m_hWnd)
        draw.itemState |= ODS_SELECTED;
    if (!IsWindowEnabled())
        draw.itemState |= ODS_DISABLED;
    draw.hwndItem = m_hWnd;
    draw.hDC = *pDC;
    CRect rect;
    GetClientRect(rect);
    rect.DeflateRect(2, 2);
    const int nButton = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    if (GetExStyle() & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR))
        rect.left += nButton;
    else
        rect.right -= nButton;
    draw.rcItem = rect;
    CFont* pOldFont = pDC->SelectObject(GetFaceFont());
    DrawItem(&draw);
    pDC->SelectObject(pOldFont);
}

void CZynComboBox::DoPaint(CDC* pDCPaint, BOOL bPrompt)
{
    const CZynDpiContextScope scope(this);
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();

    Face face;
    GetClientRect(face.rect);
    face.bRTL = (GetExStyle() & (WS_EX_RIGHT | WS_EX_LEFTSCROLLBAR)) != 0;
    face.bThemed = m_bVisualManagerStyle && !info.IsHighContrastMode();
    if (const CSize size = pManager->GetRoundedCornerSize();
        size != CSize(0, 0) && SendMessage(ZYLM_ROUNDED_CORNERS_ALLOWED))
        face.sizeCorner = size;
    face.clrOuter = face.bThemed ? pManager->GetComboBorderColor(this, FALSE) : info.m_clrBtnShadow;
    face.clrInner = face.bThemed ? pManager->GetComboInnerBorderColor(this) : info.m_clrWindow;

    CZynMemoryDC dcMemory(*pDCPaint, this, m_bOnGlass ? 255 : 0);
    CDC* pDC = &dcMemory.GetDC();
    PaintBackground(pDC, face);
    if (bPrompt)
        PaintPrompt(pDC, face);
    const BOOL bDrawn = !bPrompt && PaintContent(pDC, face);
    if (!bDrawn && !bPrompt && GetKind() != CBS_SIMPLE) {
        const CZynValueScope printing(m_bPrinting, TRUE);
        SendMessage(WM_PRINTCLIENT, WPARAM(pDC->GetSafeHdc()), PRF_CLIENT);
        if (IsOwnerDraw())
            pDC->SelectClipRgn(nullptr);
    }
    PaintBorder(pDC, face, bDrawn || bPrompt);
}

void CZynComboBox::PaintBackground(CDC* pDC, const Face& face)
{
    CZynGdiPainter painter(*pDC);
    if (GetKind() == CBS_SIMPLE) {
        CZynCommonTools::DrawParentBackground(this, pDC, face.rect);
        CRect rectEdit = face.rect;
        if (m_wndList.GetSafeHwnd()) {
            CRect rectList;
            m_wndList.GetWindowRect(rectList);
            ScreenToClient(rectList);
            rectEdit.bottom = rectList.top;
        }
        ::FillRect(*pDC, rectEdit, CZynVisualManager::GetInstance()->GetEditBackBrush(&m_wndEdit));
    } else if (!face.IsRounded()) {
        painter.DrawRect(face.rect, face.clrInner, None);
    } else {
        CZynCommonTools::DrawParentBackground(this, pDC, face.rect);
        CRect rect = face.rect;
        rect.DeflateRect(1, 1);
        painter.DrawRoundRect(rect, face.sizeCorner - CSize(1, 1), face.clrInner, None);
    }
}

void CZynComboBox::PaintPrompt(CDC* pDC, const Face& face)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    const BOOL bSecond = !m_strSecondPrompt.IsEmpty();
    COLORREF clr = bSecond ? m_clrSecondPrompt : m_clrCueBanner;
    if (clr == None)
        clr = m_bVisualManagerStyle ? pManager->GetPromptTextColor() : info.m_clrPrompt;
    if (info.IsHighContrastMode() && !CZynGdiPainter::ColorsDiffer(clr, face.clrInner, 0.25))
        clr = CZynGdiPainter::ContrastingGray(face.clrInner);

    CRect rect = face.rect;
    (face.bRTL ? rect.right : rect.left) += (face.bRTL ? -1 : 1) * Scale(Margin, this);
    const int nButton = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    (face.bRTL ? rect.left : rect.right) += (face.bRTL ? 1 : -1) * nButton;
    DrawFaceText(pDC, bSecond ? m_strSecondPrompt : m_strCueBanner, rect, clr, face.bRTL);
}

void CZynComboBox::DrawFaceText(CDC* pDC, const CString& strText, CRect rect, COLORREF clr, BOOL bRTL)
{
    const SavedDC saved(pDC);
    const UINT nFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | (bRTL ? UINT(DT_RIGHT) : 0);
    pDC->SelectObject(GetFaceFont());
    pDC->SetBkMode(TRANSPARENT);
    pDC->SetTextColor(clr);
    if (m_bOnGlass)
        CZynVisualManager::GetInstance()->DrawControlText(pDC, strText, rect, nFormat, 0, clr);
    else
        pDC->DrawText(strText, rect, nFormat);
}

// FALSE: the system draws it.
BOOL CZynComboBox::PaintContent(CDC* pDC, const Face& face)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    if (IsOwnerDraw())
        return FALSE;
    if (pManager->DrawComboBoxThemed(pDC, this, face.rect, !IsWindowEnabled(), m_bDropped, m_bHighlighted))
        return TRUE;
    if (!m_bVisualManagerStyle)
        return FALSE;
    if (GetKind() != CBS_DROPDOWNLIST)
        return TRUE; // its edit shows the text

    const BOOL bFocused = ::GetFocus() == m_hWnd && !m_bDropped;
    COLORREF clr = pManager->DrawDropDownListItem(pDC, this, GetCurSel(), face.rect, FALSE, bFocused);
    if (!IsWindowEnabled())
        clr = pManager->GetDisabledTextColor();
    CString strText;
    GetWindowText(strText);
    TranslateItemText(GetCurSel(), strText);
    const int nButton = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL);
    CRect rect = face.rect;
    rect.left += face.bRTL ? nButton : Scale(Margin, this);
    rect.right -= face.bRTL ? Scale(Margin, this) : nButton;
    DrawFaceText(pDC, strText, rect, clr, face.bRTL);
    return TRUE;
}

void CZynComboBox::PaintBorder(CDC* pDC, const Face& face, BOOL bDrawn)
{
    CZynVisualManager* pManager = CZynVisualManager::GetInstance();
    const CZynSystemInfo& info = SystemInfo();
    CZynGdiPainter painter(*pDC);
    CRect rect = face.rect;
    if (GetKind() == CBS_SIMPLE) {
        if (m_wndList.GetSafeHwnd()) {
            CRect rectList;
            m_wndList.GetWindowRect(rectList);
            ScreenToClient(rectList);
            rect.bottom = rectList.top;
        }
        pManager->DrawControlBorder(pDC, rect, this, m_bOnGlass);
        painter.DrawRect(rect, None, face.clrOuter);
        return;
    }

    m_rectButton = face.rect;
    const int nWidth = CZynCommonTools::GetSystemMetricsForWindow(this, SM_CXVSCROLL) + Scale(Margin, this);
    CRect rectEdit(0, 0, 0, 0);
    if (m_wndEdit.GetSafeHwnd()) {
        m_wndEdit.GetWindowRect(rectEdit);
        ScreenToClient(rectEdit);
    }
    if (face.bRTL) {
        m_rectButton.right = m_rectButton.left + nWidth;
        if (!rectEdit.IsRectEmpty())
            m_rectButton.right = std::min(m_rectButton.right, rectEdit.left + 1);
    } else {
        m_rectButton.left = m_rectButton.right - nWidth;
        if (!rectEdit.IsRectEmpty())
            m_rectButton.left = std::max(m_rectButton.left, rectEdit.right - 1);
    }
    m_rectButton.DeflateRect(2, 2);
    {
        const CZynValueScope alpha(CZynGdiPainter::m_bAlphaCorrect, m_bOnGlass);
        pManager->DrawComboDropButton(pDC, m_rectButton, !IsWindowEnabled(), m_bDropped, m_bHighlighted, nullptr);
    }
    if (bDrawn || face.IsRounded() || GetKind() == CBS_DROPDOWN)
        pManager->DrawControlBorder(pDC, rect, this, m_bOnGlass);
    else
        painter.DrawRect(rect, None, face.clrOuter);

    const COLORREF clrHot = face.bThemed ? pManager->GetComboBorderColor(this, TRUE) : info.m_clrWindow;
    rect.DeflateRect(1, 1);
    if (!face.IsRounded())
        painter.DrawRect(rect, None, clrHot);
    else if (!info.IsHighContrastMode())
        painter.DrawRoundRect(rect, face.sizeCorner, None, clrHot);
}

// --- Items

void CZynComboBox::DrawItem(LPDRAWITEMSTRUCT lpDraw)
{
    const CZynDpiContextScope scope(this);
    CDC* pDC = CDC::FromHandle(lpDraw->hDC);
    const SavedDC saved(pDC);
    const int nIndex = int(lpDraw->itemID);
    const BOOL bOnFace = (lpDraw->itemState & ODS_COMBOBOXEDIT) != 0;
    const BOOL bInList = !bOnFace && (m_bDrawingInList || !m_wndList.GetSafeHwnd());
    CRect rect = lpDraw->rcItem;
    if (bOnFace && GetKind() == CBS_DROPDOWN && m_wndEdit.GetSafeHwnd()) {
        CRect rectEdit;
        m_wndEdit.GetWindowRect(rectEdit);
        ScreenToClient(rectEdit);
        pDC->ExcludeClipRect(rectEdit);
    }

    const CZynValueScope glass(m_bOnGlass, m_bOnGlass && bOnFace);
    const BOOL bSelected = (lpDraw->itemState & ODS_SELECTED) != 0;
    const BOOL bDisabled = (lpDraw->itemState & ODS_DISABLED) != 0;
    COLORREF clrText = SystemInfo().m_clrGrayText;
    if (m_bOnToolBarFace) // which is painted already
        clrText = bDisabled ? CZynVisualManager::GetInstance()->GetDisabledTextColor() : pDC->GetTextColor();
    else if (bInList || !bDisabled)
        clrText = DrawItemBackground(pDC, nIndex, rect, bSelected, FALSE);
    if (bInList && IsThemedDropDown())
        rect.left += Scale(ThemedListInset, this);

    pDC->SetBkMode(TRANSPARENT);
    if (m_bCheckMode && bOnFace) {
        CString strText;
        GetCheckedText(strText);
        TranslateItemText(-1, strText);
        DrawItemText(pDC, rect, strText, clrText, TRUE);
    } else if (nIndex >= 0) {
        DrawItemContent(pDC, rect, nIndex, clrText, bSelected, bDisabled);
        if (!bOnFace)
            DrawItemSeparator(pDC, lpDraw->rcItem, nIndex);
    }
}

COLORREF CZynComboBox::DrawItemBackground(CDC* pDC, int nIndex, CRect rect, BOOL bSelected, BOOL bHighlighted)
{
    CZynSystemInfo& info = SystemInfo();
    if (m_bOnGlass) {
        CZynGdiPainter(*pDC).DrawRect(rect, info.m_clrWindow, None);
        return IsWindowEnabled() ? info.m_clrWindowText : info.m_clrGrayText;
    }
    if (m_bVisualManagerStyle) {
        CZynVisualManager* pManager = CZynVisualManager::GetInstance();
        const COLORREF clr = pManager->DrawDropDownListItem(pDC, this, nIndex, rect, bHighlighted, bSelected);
        if (!IsWindowEnabled())
            return info.m_clrGrayText;
        if (m_bDrawingInList && nIndex >= 0 && nIndex == m_nSelectionAtDrop && IsThemedDropDown())
            pManager->DrawComboItemSeparator(pDC, this, nIndex, rect);
        return clr;
    }
    ::FillRect(*pDC, rect, ::GetSysColorBrush(bSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (!IsWindowEnabled())
        return ::GetSysColor(COLOR_GRAYTEXT);
    return ::GetSysColor(bSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT);
}

void CZynComboBox::DrawItemContent(CDC* pDC, CRect rect, int nIndex, COLORREF clrText, BOOL bSelected, BOOL bDisabled)
{
    if (m_pParentButton && m_pParentButton->m_bOwnerDraw) {
        const SavedDC saved(pDC);
        pDC->SetTextColor(clrText);
        if (m_pParentButton->OnDrawDropDownItem(pDC, rect, nIndex, bSelected, bDisabled, m_pButtonData))
            return;
    }
    const BOOL bRight = (GetExStyle() & WS_EX_RIGHT) != 0;
    const int nIndent = m_bPrinting ? 0 : std::max(0, GetItemIndent(nIndex));
    (bRight ? rect.right : rect.left) += bRight ? -nIndent : nIndent;

    if (m_bCheckMode) {
        CZynVisualManager* pManager = CZynVisualManager::GetInstance();
        CRect rectCheck = rect;
        rectCheck.left += Scale(Margin, this) / 2;
        rectCheck.right = std::min(rectCheck.left + pManager->GetCheckBoxSize().cx, rect.right);
        pManager->DrawCheckBox(pDC, rectCheck, GetCheck(nIndex), FALSE, FALSE, TRUE);
        rect.left = rectCheck.right;
    }
    if (const CSize size = GetImageSize(); size.cx > 0) {
        CRect rectImage = rect;
        rectImage.left = bRight ? rect.right - m_nTextMargin - size.cx : rect.left + m_nTextMargin;
        rectImage.right = rectImage.left + size.cx;
        DrawItemImage(pDC, rectImage, nIndex, bDisabled);
        if (bRight)
            rect.right = rectImage.left - 2;
        else
            rect.left = rectImage.right + 2;
    }
    CString strText;
    GetLBText(nIndex, strText);
    m_bTextsTranslated |= TranslateItemText(nIndex, strText);
    DrawItemText(pDC, rect, strText, clrText);
}

void CZynComboBox::DrawItemImage(CDC* pDC, CRect rect, int nIndex, BOOL bDisabled)
{
    const int nImage = GetItemImage(nIndex);
    if (nImage < 0)
        return;
    const int y = rect.top + (rect.Height() - int(GetImageSize().cy)) / 2;
    if (m_hImageList)
        ImageList_Draw(m_hImageList, nImage, *pDC, rect.left, y, ILD_TRANSPARENT);
    else if (m_Images.GetCount() > 0)
        m_Images.DrawEx(pDC, rect, nImage, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, CRect(0, 0, 0, 0),
                        bDisabled ? 127 : 255);
}

void CZynComboBox::DrawItemText(CDC* pDC, CRect rect, const CString& strText, COLORREF clrText, BOOL bEllipsis)
{
    rect.DeflateRect(m_nTextMargin, 0);
    const UINT nFormat = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | (GetExStyle() & WS_EX_RIGHT ? UINT(DT_RIGHT) : 0) |
                         (bEllipsis ? UINT(DT_END_ELLIPSIS) : 0);
    pDC->SetTextColor(clrText);
    if (m_bOnGlass)
        CZynVisualManager::GetInstance()->DrawControlText(pDC, strText, rect, nFormat, 0, clrText);
    else
        pDC->DrawText(strText, rect, nFormat);
}

void CZynComboBox::DrawItemSeparator(CDC* pDC, CRect rect, int nIndex)
{
    if (!HasItemSeparator(nIndex))
        return;
    const COLORREF clr = m_bVisualManagerStyle ? SystemInfo().m_clrBarShadow : ::GetSysColor(COLOR_BTNSHADOW);
    CZynGdiPainter(*pDC).DrawLine(rect.left, rect.top, rect.right, rect.top, clr);
}

void CZynComboBox::MeasureItem(LPMEASUREITEMSTRUCT lpMeasure)
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    lpMeasure->itemWidth = UINT(rect.Width());
    lpMeasure->itemHeight = UINT(std::max(int(lpMeasure->itemHeight), GetItemHeight()));
    if (!m_bMeasuring || !m_pParentButton || !m_pParentButton->m_bOwnerDraw)
        return;
    CClientDC dc(this);
    CFont* pOldFont = dc.SelectObject(GetFaceFont());
    CSize size(int(lpMeasure->itemWidth), int(lpMeasure->itemHeight));
    if (m_pParentButton->OnMeasureDropDownItem(&dc, int(lpMeasure->itemID), size, m_pButtonData)) {
        lpMeasure->itemHeight = UINT(size.cy);
        if (size.cx > int(lpMeasure->itemWidth))
            SetDroppedWidth(UINT(size.cx));
    }
    dc.SelectObject(pOldFont);
}

CSize CZynComboBox::MeasureItemWidth(CDC* pDC, int nIndex)
{
    CSize size(0, 0);
    if (m_pParentButton && m_pParentButton->m_bOwnerDraw &&
        m_pParentButton->OnMeasureDropDownItem(pDC, nIndex, size, m_pButtonData))
        return size;
    CString strText;
    GetLBText(nIndex, strText);
    TranslateItemText(nIndex, strText);
    TEXTMETRIC metrics;
    pDC->GetTextMetrics(&metrics);
    size = pDC->GetTextExtent(strText);
    size.cx += std::max(0, GetItemIndent(nIndex)) + 2 * m_nTextMargin + metrics.tmAveCharWidth;
    if (const CSize sizeImage = GetImageSize(); sizeImage.cx > 0) {
        size.cx += sizeImage.cx + 2;
        size.cy = std::max(size.cy, sizeImage.cy);
    }
    return size;
}
