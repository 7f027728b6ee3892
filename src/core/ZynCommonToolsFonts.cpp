/*
 * Finds the font, text height, width or margin that suits a window. The getters with a dialogFont
 * flag go through FontOfKind, which asks the window or its parent as a dialog host first if the
 * flag is set, and falls back on the window's DPI metrics. The other getters by name read those
 * metrics directly. GetWindowFont goes another way: it can ask a parent dialog for its font by
 * message before it falls back on the same getters. Fonts taken from the metrics are members of
 * them, so callers must not delete them.
 */
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "core/ZynDialogHost.h"
#include "core/ZynValueScope.h"

namespace
{

CFont* FontOfKind(const CWnd* window, int kind, BOOL dialogFont)
{
    // A host font counts just while it has a GDI handle; otherwise the font of the metrics is
    // used, so that callers need not test for this case.
    if (dialogFont)
        if (CFont* font = CZynCommonTools::GetHostDialogFont(window, kind); font && font->m_hObject)
            return font;
    return CZynCommonTools::GetDpiMetrics(window)->GetFont(kind);
}

// Must choose between host and metrics just as FontOfKind does, or the height would belong to
// another font than the one drawn with. The height passed in is the one of the metrics and is
// returned when there is no usable host font.
int DialogTextHeight(const CWnd* window, int kind, BOOL dialogFont, int height)
{
    CFont* font = dialogFont ? CZynCommonTools::GetHostDialogFont(window, kind) : nullptr;
    if (!font || !font->m_hObject)
        return height;
    CWindowDC dc(nullptr);
    CFont* oldFont = dc.SelectObject(font);
    TEXTMETRIC tm{};
    dc.GetTextMetrics(&tm);
    // The font belongs to the host and must not stay selected when the DC goes.
    dc.SelectObject(oldFont);
    // The space added grows with the font: a height of 14 gives 16, and 15 gives 20.
    return tm.tmHeight + (tm.tmHeight < 15 ? 2 : 5);
}

}

CFont* CZynCommonTools::GetRegularFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::Regular, dialogFont);
}

CFont* CZynCommonTools::GetBoldFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::Bold, dialogFont);
}

CFont* CZynCommonTools::GetUnderlineFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::Underline, dialogFont);
}

CFont* CZynCommonTools::GetSmallFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::SmallFont, dialogFont);
}

CFont* CZynCommonTools::GetLargeFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::LargeFont, dialogFont);
}

CFont* CZynCommonTools::GetLightFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::Light, dialogFont);
}

CFont* CZynCommonTools::GetMediumFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::MediumFont, dialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::DefaultGui, dialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiUnderlineFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::DefaultGuiUnderline, dialogFont);
}

CFont* CZynCommonTools::GetDefaultGuiBoldFont(const CWnd* window, BOOL dialogFont)
{
    return FontOfKind(window, CZynDpiMetrics::DefaultGuiBold, dialogFont);
}

// This and the next five getters have no dialogFont flag and do not look for a host font.
CFont* CZynCommonTools::GetTooltipFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontTooltip;
}

CFont* CZynCommonTools::GetVertFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontVert;
}

CFont* CZynCommonTools::GetVertUpFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontVertUp;
}

CFont* CZynCommonTools::GetEnlargedFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontEnlarged;
}

CFont* CZynCommonTools::GetEnlargedBoldFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontEnlargedBold;
}

CFont* CZynCommonTools::GetMarlettFont(const CWnd* window)
{
    return &GetDpiMetrics(window)->m_fontMarlett;
}

CZynDialogSupport* CZynCommonTools::GetDialogSupport(CWnd* window)
{
    auto* host = CZynDialogHost::Of(window);
    return host ? host->GetDialogSupport() : nullptr;
}

// Returns null when neither the window nor its parent is a host with a font of this kind, which
// the callers take as a sign to use the metrics.
CFont* CZynCommonTools::GetHostDialogFont(const CWnd* window, int kind)
{
    // wndTop is no real window of the program, so the window that stands for the DPI context takes
    // its place.
    HWND hwnd = window == &CWnd::wndTop ? SystemInfo().GetDpiContext() : AfxGetSafeHwnd(window);
    CFont* rosterFont = SystemInfo().GetFont(kind);
    if (!hwnd || !rosterFont)
        return nullptr;
    // The roster font is needed for its face name, which the host gets along with the kind.
    LOGFONT lf{};
    rosterFont->GetLogFont(&lf);
    // The window itself, then the one it lies on.
    for (HWND hwndHost : {hwnd, GetWindowLongPtrW(hwnd, GWL_STYLE) & WS_CHILD ? ::GetParent(hwnd) : nullptr}) {
        // The permanent lookup finds just windows that already have a lasting CWnd, and creates no
        // temporary one. The parent is tried for WS_CHILD windows alone, since GetParent would
        // return the owner of a popup.
        auto* host = hwndHost ? CZynDialogHost::Of(CWnd::FromHandlePermanent(hwndHost)) : nullptr;
        if (CFont* font = host ? host->GetHostFont(kind, lf.lfFaceName) : nullptr)
            return font;
    }
    return nullptr;
}

// TRUE means that font now holds the font of a dialog above the window. FALSE does not mean that
// font is null: a handle that was already good is kept, and also gives FALSE.
BOOL CZynCommonTools::GetParentDialogFont(HWND hwnd, HFONT& font, BOOL twoLevels)
{
    if (!SystemInfo().m_bUseDialogFont)
        return FALSE;
    if (GetObjectType(font) == OBJ_FONT)
        return FALSE;
    font = nullptr;
    if (!IsWindow(hwnd))
        return FALSE;
    // Looks at the parent and, with twoLevels, at its parent too. The first dialog-like window
    // ends the search even if it has no font to give, as a null answer to WM_GETFONT means the
    // system font.
    for (int level = 0; level < (twoLevels ? 2 : 1); ++level) {
        hwnd = ::GetParent(hwnd);
        if (!hwnd)
            return FALSE;
        if (IsOfClass(CWnd::FromHandle(hwnd),
                      {"CDialog", "CPropertyPage", "CPropertySheet", "CFormView", "CZynFormView", "CZynDialogBar"})) {
            font = HFONT(SendMessageW(hwnd, WM_GETFONT, 0, 0));
            return font != nullptr;
        }
    }
    return FALSE;
}

// A null font is valid here. FALSE is returned just for a handle that is no longer a font, and
// that handle is cleared.
BOOL CZynCommonTools::ValidateFont(HFONT& font)
{
    if (!font || GetObjectType(font) == OBJ_FONT)
        return TRUE;
    font = nullptr;
    return FALSE;
}

CFont* CZynCommonTools::GetWindowFont(const CWnd* window, BOOL regular)
{
    if (CZynSystemInfo::IsPerMonitorDpiAwareV2()) {
        // Without this flag GetParentDialogFont would return at once.
        CZynValueScope useDialogFont(SystemInfo().m_bUseDialogFont, TRUE);
        HFONT font = nullptr;
        // FromHandle may return a temporary object, so callers should use the pointer at once and
        // not keep it. The font itself belongs to the dialog.
        if (GetParentDialogFont(AfxGetSafeHwnd(window), font, TRUE))
            return CFont::FromHandle(font);
    }
    return regular ? GetRegularFont(window, TRUE) : GetDefaultGuiFont(window, TRUE);
}

int CZynCommonTools::GetTextHeight(const CWnd* window, BOOL horz)
{
    const CZynDpiMetrics* metrics = GetDpiMetrics(window);
    return horz ? metrics->m_nTextHeight : metrics->m_nVertTextHeight;
}

int CZynCommonTools::GetTextMargin(const CWnd* window, BOOL horz)
{
    const CZynDpiMetrics* metrics = GetDpiMetrics(window);
    return horz ? metrics->m_nTextMargin : metrics->m_nVertTextMargin;
}

int CZynCommonTools::GetTextWidth(const CWnd* window, BOOL horz)
{
    const CZynDpiMetrics* metrics = GetDpiMetrics(window);
    return horz ? metrics->m_nTextWidth : metrics->m_nVertTextWidth;
}

int CZynCommonTools::GetLargeTextHeight(const CWnd* window, BOOL dialogFont)
{
    return DialogTextHeight(window, CZynDpiMetrics::LargeFont, dialogFont, GetDpiMetrics(window)->m_nLargeTextHeight);
}

int CZynCommonTools::GetMediumTextHeight(const CWnd* window, BOOL dialogFont)
{
    return DialogTextHeight(window, CZynDpiMetrics::MediumFont, dialogFont, GetDpiMetrics(window)->m_nMediumTextHeight);
}

// Swaps one icon font for the other according to the system: Assets becomes Fluent on Windows 11
// or later, and Fluent becomes Assets before it. The case of the name does not matter, and every
// other face comes back unchanged.
CString CZynCommonTools::GetGlyphFontName(const CString& face)
{
    constexpr LPCWSTR Assets = u"Segoe MDL2 Assets", Fluent = u"Segoe Fluent Icons";
    BOOL fluent = SystemInfo().m_bIsWindows11OrLater;
    return face.CompareNoCase(fluent ? Assets : Fluent) == 0 ? CString(fluent ? Fluent : Assets) : face;
}
