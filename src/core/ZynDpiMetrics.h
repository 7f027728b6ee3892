#pragma once
// Everything whose size depends on the resolution: fonts, heights of text, icon sizes, cursors and icons. One object
// for each DPI; the system record is the one of the system's own.

#include <array>

#include "platform/platform.h"

class CZynDpiMetrics
{
public:
    enum IconSize { Small, Large, Medium }; // Medium is 1.25 times the small size

    explicit CZynDpiMetrics(int dpi = 0); // 0 is the system's DPI
    virtual ~CZynDpiMetrics();
    CZynDpiMetrics(const CZynDpiMetrics&) = delete;

    virtual void UpdateFonts();
    virtual void UpdateIconSizes();
    void UpdateTextMetrics();

    BOOL GetNonClientMetrics(NONCLIENTMETRICS& ncm) const; // for this object's DPI
    // Cursors and icons stay here; nobody else destroys them.
    HCURSOR GetHandCursor();
    HICON GetLinkIcon(int size = Small);
    HICON GetUserIcon(int size = Small);
    HICON GetToolIcon(int size = Small);
    HICON GetStandardIcon(UINT_PTR id, BOOL large = FALSE); // IDI_ERROR, QUESTION, WARNING, INFORMATION, SHIELD
    void ReleaseIcons(BOOL keepSearchIcons = FALSE);

    int m_nSystemDpi = 96;
    int m_nDpi = 0;
    double m_dScale = 1.0; // m_nDpi / 96, but 1 below 1.1

    // The first ten are the kinds that a dialog can replace by fonts of its own.
    enum FontKind {
        Regular,
        Bold,
        Underline,
        SmallFont,
        LargeFont,
        Light,
        MediumFont,
        DefaultGui,
        DefaultGuiUnderline,
        DefaultGuiBold
    };
    CFont m_fontRegular;
    CFont m_fontBold;
    CFont m_fontUnderline;
    CFont m_fontSmall;
    CFont m_fontLarge;
    CFont m_fontLight;
    CFont m_fontMedium;
    CFont m_fontDefaultGui;
    CFont m_fontDefaultGuiUnderline;
    CFont m_fontDefaultGuiBold;
    CFont m_fontTooltip;
    CFont m_fontVert;   // runs downward
    CFont m_fontVertUp; // runs upward
    CFont m_fontEnlarged;
    CFont m_fontEnlargedBold;
    CFont m_fontMarlett;
    CFont m_fontWingdings;
    CFont m_fontCaption;
    CFont* GetFont(int kind); // of the kinds above; null for others

    // Heights and widths hold the margin.
    int m_nTextMargin = 2;
    int m_nVertTextMargin = 2;
    int m_nTextHeight = 0;
    int m_nVertTextHeight = 0;
    int m_nLargeTextHeight = 0;
    int m_nMediumTextHeight = 0;
    int m_nTextWidth = 0;
    int m_nVertTextWidth = 0;
    int m_nLargeTextWidth = 0;
    int m_nMediumTextWidth = 0;

    CSize m_sizeSmallIcon;
    CSize m_sizeLargeIcon;
    CSize m_sizeMediumIcon;

    // Filled by the common tools on first use.
    HCURSOR m_hcurSizingHorz = nullptr;
    HCURSOR m_hcurSizingVert = nullptr;
    BOOL m_bSystemSizingCursors = FALSE; // the two belong to the system
    HCURSOR m_hcurHand = nullptr;
    HCURSOR m_hcurSizeAll = nullptr;
    HCURSOR m_hcurTabDrag = nullptr;
    HCURSOR m_hcurTabDragOutside = nullptr;
    HCURSOR m_hcurMargin = nullptr;
    HCURSOR m_hcurMagnify = nullptr;
    struct IconPair {
        HICON enabled = nullptr;
        HICON disabled = nullptr;
    };
    IconPair m_iconsSearch;
    IconPair m_iconsSearchThemed;

protected:
    void ReleaseCursors();

    // Windows are told of new fonts only once the record itself is complete, since they ask it.
    static inline BOOL m_bTellWindows = FALSE;

private:
    static void TellMainWindow(UINT message, LPARAM lParam);
    HICON GetBuiltInIcon(std::array<HICON, 3>& icons, UINT largeId, UINT smallId, int size);

    std::array<HICON, 3> m_iconsLink{};
    std::array<HICON, 3> m_iconsUser{};
    std::array<HICON, 3> m_iconsTool{};
    std::array<std::array<HICON, 5>, 2> m_iconsStandard{}; // small, large
};
