#include "controls/ZynColorComboBox.h"

#include "core/ZynCommonTools.h"
#include "core/ZynValueScope.h"
#include "drawing/ZynGdiPainter.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNAMIC(CZynColorComboBox, CZynComboBox)

namespace
{

constexpr COLORREF DefaultColor = 0xFF000000;
constexpr COLORREF NoColor = COLORREF(-1);

// By the number of GetSysColor
constexpr LPCTSTR SystemNames[] = {
    u"Scrollbar",
    u"Background",
    u"Active caption",
    u"Inactive caption",
    u"Menu",
    u"Window",
    u"Window frame",
    u"Menu text",
    u"Window text",
    u"Caption text",
    u"Active border",
    u"Inactive border",
    u"Application workspace",
    u"Highlight",
    u"Highlight text",
    u"Button face",
    u"Button shadow",
    u"Grayed text",
    u"Button text",
    u"Inactive caption text",
    u"Button highlight",
    u"3D dark shadow",
    u"3D light",
    u"Info text",
    u"Info background",
    nullptr,
    u"Hot light",
    u"Gradient active caption",
    u"Gradient inactive caption",
    u"Menu light",
    u"Menu bar",
};

constexpr LPCTSTR PaletteNames[] = {u"Blue",   u"Brown", u"Green",  u"Lime", u"Magenta",
                                    u"Orange", u"Pink",  u"Purple", u"Red",  u"Teal"};

}

CString CZynColorComboBox::GetSystemColorName(int nIndex)
{
    return nIndex >= 0 && nIndex < int(std::size(SystemNames)) ? CString(SystemNames[nIndex]) : CString();
}

CString CZynColorComboBox::GetPaletteColorName(int nIndex)
{
    if (nIndex == -1)
        return u"Default";
    return nIndex >= 0 && nIndex < int(std::size(PaletteNames)) ? CString(PaletteNames[nIndex]) : CString();
}

void CZynColorComboBox::PreSubclassWindow()
{
    CZynComboBox::PreSubclassWindow();
    if (GetCount() > 0) // a dialog template's, which are no colours
        ResetContent();
}

CSize CZynColorComboBox::GetImageSize()
{
    const int nHeight = GetSafeHwnd() && !m_bMeasuringText ? CComboBox::GetItemHeight(-1) : 0;
    return CSize(nHeight, nHeight);
}

void CZynColorComboBox::UpdateMetrics()
{
    // The squares follow the height of the text, not the other way round.
    const CZynValueScope measuring(m_bMeasuringText, TRUE);
    CZynComboBox::UpdateMetrics();
}

void CZynColorComboBox::DrawItem(LPDRAWITEMSTRUCT lpDraw)
{
    CDC* pDC = CDC::FromHandle(lpDraw->hDC);
    const int nSaved = pDC->SaveDC();
    const int nIndex = int(lpDraw->itemID);
    const BOOL bOnFace = (lpDraw->itemState & ODS_COMBOBOXEDIT) != 0;
    const BOOL bDisabled = !IsWindowEnabled() || (lpDraw->itemState & ODS_DISABLED);
    COLORREF clrText = pDC->GetTextColor();
    if (!m_bOnToolBarFace)
        clrText = DrawItemBackground(pDC, nIndex, CRect(lpDraw->rcItem), (lpDraw->itemState & ODS_SELECTED) != 0, FALSE);
    else if (bDisabled)
        clrText = CZynVisualManager::GetInstance()->GetDisabledTextColor();
    if (nIndex >= 0 && !(bOnFace && GetKind() == CBS_DROPDOWN)) {
        pDC->SetBkMode(TRANSPARENT);
        pDC->SetTextColor(clrText);
        CString strText;
        GetLBText(nIndex, strText);
        TranslateItemText(nIndex, strText);
        DrawColorItem(pDC, lpDraw->rcItem, GetFont(), COLORREF(CComboBox::GetItemData(nIndex)), strText, bDisabled,
                      m_clrDefault, this);
        if (!bOnFace)
            DrawItemSeparator(pDC, lpDraw->rcItem, nIndex);
    }
    pDC->RestoreDC(nSaved);
}

BOOL CZynColorComboBox::DrawColorItem(CDC* pDC, const RECT& rectItem, CFont* pFont, COLORREF clr,
                                      const CString& strName, BOOL bDisabled, COLORREF clrDefault, CWnd* pWnd)
{
    const int nInset = CZynCommonTools::ScaleByDpi(2, pWnd);
    CRect rectSquare = rectItem;
    rectSquare.right = rectSquare.left + rectSquare.Height();
    rectSquare.DeflateRect(nInset, nInset);
    if (clrDefault == DefaultColor)
        clrDefault = CZynVisualManager::GetInstance()->GetAccentColor();

    const CZynSystemInfo& info = SystemInfo();
    CZynGdiPainter painter(*pDC);
    if (!bDisabled && clr == NoColor)
        painter.DrawLine(rectSquare.right - 1, rectSquare.top, rectSquare.left - 1, rectSquare.bottom, RGB(255, 0, 0));
    else if (!bDisabled)
        painter.DrawRect(rectSquare, clr == DefaultColor ? clrDefault : clr, NoColor);
    const COLORREF clrFrame = bDisabled ? info.m_clrGrayText : info.m_clrBtnText;
    pDC->Draw3dRect(rectSquare, clrFrame, clrFrame);

    CFont* pOldFont = pDC->SelectObject(pFont ? pFont : CZynCommonTools::GetRegularFont(pWnd));
    CRect rectText = rectItem;
    rectText.left = rectSquare.right + 2 * nInset;
    pDC->DrawText(strName, rectText, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    const BOOL bFits = pDC->GetTextExtent(strName).cx <= rectText.Width();
    pDC->SelectObject(pOldFont);
    return bFits;
}
