#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynValueScope.h"

namespace
{

CFont* FontOfKind(const CWnd* pWnd, int nKind, BOOL bDialogFont)
{
    if (bDialogFont)
        if (CFont* pFont = CZynCommonTools::GetHostDialogFont(pWnd, nKind); pFont && pFont->m_hObject)
            return pFont;
    return CZynCommonTools::GetDpiMetrics(pWnd)->GetFont(nKind);
}

int DialogTextHeight(const CWnd* pWnd, int nKind, BOOL bDialogFont, int nHeight)
{
    CFont* pFont = bDialogFont ? CZynCommonTools::GetHostDialogFont(pWnd, nKind) : nullptr;
    if (!pFont || !pFont->m_hObject)
        return nHeight;
    CWindowDC dc(nullptr);
    CFont* pOldFont = dc.SelectObject(pFont);
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    dc.SelectObject(pOldFont);
    return tm.tmHeight + (tm.tmHeight < 15 ? 2 : 5);
}

}

CFont* CZynCommonTools::GetRegularFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::Regular, bDialogFont);
}

CFont* CZynCommonTools::GetBoldFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::Bold, bDialogFont);
}

CFont* CZynCommonTools::GetUnderlineFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::Underline, bDialogFont);
}

CFont* CZynCommonTools::GetSmallFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::SmallFont, bDialogFont);
}

CFont* CZynCommonTools::GetLargeFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::LargeFont, bDialogFont);
}

CFont* CZynCommonTools::GetLightFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::Light, bDialogFont);
}

CFont* CZynCommonTools::GetMediumFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::MediumFont, bDialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::DefaultGui, bDialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiUnderlineFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::DefaultGuiUnderline, bDialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiBoldFont(const CWnd* pWnd, BOOL bDialogFont)
{
    return FontOfKind(pWnd, CZynDpiMetrics::DefaultGuiBold, bDialogFont);
}

CFont* CZynCommonTools::GetTooltipFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontTooltip;
}

CFont* CZynCommonTools::GetVertFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontVert;
}

CFont* CZynCommonTools::GetVertUpFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontVertUp;
}

CFont* CZynCommonTools::GetEnlargedFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontEnlarged;
}

CFont* CZynCommonTools::GetEnlargedBoldFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontEnlargedBold;
}

CFont* CZynCommonTools::GetMarlettFont(const CWnd* pWnd)
{
    return &GetDpiMetrics(pWnd)->m_fontMarlett;
}

CZynDialogSupport* CZynCommonTools::GetDialogSupport(CWnd* pWnd)
{
    auto* pHost = dynamic_cast<CZynDialogHost*>(pWnd);
    return pHost ? pHost->GetDialogSupport() : nullptr;
}

CFont* CZynCommonTools::GetHostDialogFont(const CWnd* pWnd, int nKind)
{
    HWND hwnd = pWnd == &CWnd::wndTop ? SystemInfo().GetDpiContext() : AfxGetSafeHwnd(pWnd);
    CFont* pRosterFont = SystemInfo().GetFont(nKind);
    if (!hwnd || !pRosterFont)
        return nullptr;
    LOGFONT lf{};
    pRosterFont->GetLogFont(&lf);
    // The window itself, then the one it lies on.
    for (HWND hwndHost : {hwnd, GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_CHILD ? ::GetParent(hwnd) : nullptr}) {
        auto* pHost = hwndHost ? dynamic_cast<CZynDialogHost*>(CWnd::FromHandlePermanent(hwndHost)) : nullptr;
        if (CFont* pFont = pHost ? pHost->GetHostFont(nKind, lf.lfFaceName) : nullptr)
            return pFont;
    }
    return nullptr;
}

BOOL CZynCommonTools::GetParentDialogFont(HWND hwnd, HFONT& hFont, BOOL bTwoLevels)
{
    if (!SystemInfo().m_bUseDialogFont)
        return FALSE;
    if (GetObjectType(hFont) == OBJ_FONT)
        return FALSE;
    hFont = nullptr;
    if (!IsWindow(hwnd))
        return FALSE;
    for (int nLevel = 0; nLevel < (bTwoLevels ? 2 : 1); ++nLevel) {
        hwnd = ::GetParent(hwnd);
        if (!hwnd)
            return FALSE;
        if (IsOfClass(CWnd::FromHandle(hwnd),
                      {"CDialog", "CPropertyPage", "CPropertySheet", "CFormView", "CZynFormView", "CZynDialogBar"})) {
            hFont = HFONT(SendMessageW(hwnd, WM_GETFONT, 0, 0));
            return hFont != nullptr;
        }
    }
    return FALSE;
}

BOOL CZynCommonTools::ValidateFont(HFONT& hFont)
{
    if (!hFont || GetObjectType(hFont) == OBJ_FONT)
        return TRUE;
    hFont = nullptr;
    return FALSE;
}

CFont* CZynCommonTools::GetWindowFont(const CWnd* pWnd, BOOL bRegular)
{
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2()) {
        CZynValueScope useDialogFont(SystemInfo().m_bUseDialogFont, TRUE);
        HFONT hFont = nullptr;
        if (GetParentDialogFont(AfxGetSafeHwnd(pWnd), hFont, TRUE))
            return CFont::FromHandle(hFont);
    }
    return bRegular ? GetRegularFont(pWnd, TRUE) : GetDefaultGuiFont(pWnd, TRUE);
}

int CZynCommonTools::GetTextHeight(const CWnd* pWnd, BOOL bHorz)
{
    const CZynDpiMetrics* pMetrics = GetDpiMetrics(pWnd);
    return bHorz ? pMetrics->m_nTextHeight : pMetrics->m_nVertTextHeight;
}

int CZynCommonTools::GetTextMargin(const CWnd* pWnd, BOOL bHorz)
{
    const CZynDpiMetrics* pMetrics = GetDpiMetrics(pWnd);
    return bHorz ? pMetrics->m_nTextMargin : pMetrics->m_nVertTextMargin;
}

int CZynCommonTools::GetTextWidth(const CWnd* pWnd, BOOL bHorz)
{
    const CZynDpiMetrics* pMetrics = GetDpiMetrics(pWnd);
    return bHorz ? pMetrics->m_nTextWidth : pMetrics->m_nVertTextWidth;
}

int CZynCommonTools::GetLargeTextHeight(const CWnd* pWnd, BOOL bDialogFont)
{
    return DialogTextHeight(pWnd, CZynDpiMetrics::LargeFont, bDialogFont, GetDpiMetrics(pWnd)->m_nLargeTextHeight);
}

int CZynCommonTools::GetMediumTextHeight(const CWnd* pWnd, BOOL bDialogFont)
{
    return DialogTextHeight(pWnd, CZynDpiMetrics::MediumFont, bDialogFont, GetDpiMetrics(pWnd)->m_nMediumTextHeight);
}

CString CZynCommonTools::GetGlyphFontName(const CString& strFace)
{
    constexpr LPCWSTR Assets = u"Segoe MDL2 Assets", Fluent = u"Segoe Fluent Icons";
    BOOL bFluent = SystemInfo().m_bIsWindows11OrLater;
    return strFace.CompareNoCase(bFluent ? Assets : Fluent) == 0 ? CString(bFluent ? Fluent : Assets) : strFace;
}
