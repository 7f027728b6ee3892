// What edits offer beside typing: completion and a magnifying glass.

#include "controls/ZynEdit.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommonTools.h"
#include "drawing/ZynGdiPainter.h"
#include "drawing/ZynImageStrip.h"
#include "resources/drawing/Ids.h"
#include "svg/ZynSVGImage.h"
#include "theme/ZynVisualManager.h"

BOOL CZynCommonTools::SetupAutoComplete(HWND hwndEdit, BOOL foldersOnly, LPCWSTR folder, int mode, int)
{
    if (mode == 2)
        mode = SystemInfo().m_nAutoComplete;
    constexpr DWORD ForceOn = 0x10000000, UseTab = 8, FilesAndFolders = 0x10, Folders = 0x20;
    HMODULE module = LoadDll(u"shlwapi.dll");
    FARPROC pfn = module ? GetProcAddress(module, "SHAutoComplete") : nullptr;
    // Without a mode the system's completion comes first, where there is one.
    if (auto* edit = DYNAMIC_DOWNCAST(CZynEdit, CWnd::FromHandlePermanent(hwndEdit)); edit && (mode || !pfn)) {
        edit->EnableFileSystemAutoComplete(foldersOnly, folder);
        return TRUE;
    }
    return IsWindow(hwndEdit) && pfn &&
           SUCCEEDED(reinterpret_cast<HRESULT (*)(HWND, DWORD)>(pfn)(
               hwndEdit, ForceOn | UseTab | (foldersOnly ? Folders : FilesAndFolders)));
}

BOOL CZynCommonTools::CreateSearchIcons(HICON& enabled, HICON& disabled, const CWnd* window, BOOL themed)
{
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(16, 16);
    if (!strip.Load(IDR_SEARCH) || !strip.GetSVG(0))
        return FALSE;
    GetScaledImageSize(strip, window);

    constexpr COLORREF BaseColor = RGB(89, 115, 157);
    COLORREF enabledColor = BaseColor;
    CZynVisualManager* visualManager = CZynVisualManager::GetInstance();
    if (SystemInfo().IsHighContrastMode() && CZynGdiPainter::IsDarkColor(SystemInfo().m_clrWindow)) {
        enabledColor = RGB(200, 200, 200);
    } else if (themed && IsOfClass(visualManager, "CZynVisualManagerVS2012")) {
        COLORREF promptColor = NoColor, linkColor = NoColor;
        visualManager->GetEditPromptAndLinkColors(promptColor, linkColor);
        if (linkColor != NoColor)
            enabledColor = linkColor;
    }
    strip.GetSVG(0)->ReplaceColor(BaseColor, enabledColor);
    HICON newEnabled = strip.ExtractIcon(0);
    strip.GetSVG(0)->ReplaceColor(enabledColor, visualManager->GetDisabledTextColor());
    HICON newDisabled = strip.ExtractIcon(0);
    if (!newEnabled || !newDisabled) {
        DestroyIcon(newEnabled ? newEnabled : newDisabled);
        return FALSE;
    }
    enabled = newEnabled;
    disabled = newDisabled;
    return TRUE;
}

BOOL CZynCommonTools::DrawSearchIcon(CDC* dc, int left, int top, int right, int bottom, BOOL enabled,
                                     const CWnd* window, BOOL fit, BOOL themed)
{
    CZynDpiMetrics& metrics = *GetDpiMetrics(window);
    CZynDpiMetrics::IconPair& icons = themed ? metrics.m_iconsSearchThemed : metrics.m_iconsSearch;
    if (!icons.enabled && !CreateSearchIcons(icons.enabled, icons.disabled, window, themed))
        return FALSE;
    HICON icon = enabled ? icons.enabled : icons.disabled;
    const CRect rect(left, top, right, bottom);
    CSize size = GetIconSize(icon);
    if (fit && (size.cx > rect.Width() || size.cy > rect.Height()))
        size.cx = size.cy = std::min(rect.Width(), rect.Height());
    const int toRight = int((rect.Width() - size.cx + 1) * 0.5), down = int((rect.Height() - size.cy + 1) * 0.5);
    return DrawIconEx(dc->m_hDC, left + std::max(toRight, 0), top + std::max(down, 0), icon, size.cx, size.cy, 0,
                      nullptr, DI_NORMAL);
}
