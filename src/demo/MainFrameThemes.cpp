// The choice of the theme and of its accent colour, on the explorer toolbar.

#include <algorithm>

#include "app/ZynWinApp.h"
#include "bars/toolbars/ZynToolbarColorComboBoxButton.h"
#include "bars/toolbars/ZynToolbarComboBoxButton.h"
#include "core/ZynClassTests.h"
#include "core/ZynCommandManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynMessages.h"
#include "core/ZynSystemInfo.h"
#include "demo/MainFrame.h"
#include "resources/demo/Ids.h"
#include "theme/ZynVisualManagerVS2012.h"

namespace
{

// The order here is the order in the box, and the workspace stores the position, not the theme's
// number: position 2 stands for theme 5. A row put in between would shift the meaning of settings
// already stored, while one added at the end leaves them alone.
const struct {
    const char16_t* name;
    int theme;
} themes[] = {
    {u"Use System Setting", CZynWinApp::SystemModeTheme},
    {u"Windows Native Theme", CZynWinApp::NativeTheme},
    {u"MS Office 2007 Blue", 5},
    {u"MS Office 2007 Black", 6},
    {u"MS Office 2007 Silver", 7},
    {u"MS Office 2007 Aqua", 8},
    {u"Visual Studio 2010", 11},
    {u"MS Office 2010 Blue", 13},
    {u"MS Office 2010 Black", 14},
    {u"MS Office 2010 Silver", 15},
    {u"MS Office 2013 White", 19},
    {u"MS Office 2013 Light Gray", 20},
    {u"MS Office 2013 Dark Gray", 21},
    {u"MS Office 2016 Colorful", 25},
    {u"MS Office 2016 Dark Gray", 26},
    {u"MS Office 2016 White", 27},
    {u"MS Office 2016 Black", 28},
    {u"Visual Studio 2017 Light", 22},
    {u"Visual Studio 2017 Dark", 23},
    {u"Visual Studio 2017 Blue", 24},
    {u"MS Office 2024 Colorful", 36},
    {u"MS Office 2024 Dark Gray", 37},
    {u"MS Office 2024 White", 38},
    {u"MS Office 2024 Black", 39},
    {u"Visual Studio 2022 Light", 40},
    {u"Visual Studio 2022 Blue", 42},
    {u"Visual Studio 2022 Dark", 41},
    {u"Visual Studio 2026 Light", 43},
    {u"Visual Studio 2026 Dark", 44},
    {u"Visual Studio 2026 Juicy Plum", 45},
    {u"Visual Studio 2026 Cool Breeze", 46},
    {u"Visual Studio 2026 Icy Mint", 47},
    {u"Visual Studio 2026 Moonlight Glow", 48},
    {u"Visual Studio 2026 Spicy Red", 49},
    {u"Visual Studio 2026 Mango Paradise", 50},
    {u"Visual Studio 2026 Mystical Forest", 51},
    {u"Visual Studio 2026 Cool Slate", 52},
    {u"Visual Studio 2026 Bubblegum", 53},
    {u"Visual Studio 2026 Sunny Day", 54},
    {u"Visual Studio 2026 Silky Pink", 55},
};

// A COLORREF has red in its lowest byte: 0xD9F4D5 is red D5, green F4, blue D9.
const struct {
    const char16_t* name;
    COLORREF color;
} ownColors[] = {
    {u"Light green (custom)", 0xD9F4D5}, {u"Light salmon (custom)", 0xDEEBFD}, {u"Light blue (custom)", 0xFBEAE7},
    {u"Dark purple (custom)", 0x7F003F}, {u"Black (custom)", 0x323232},
};

int ImageOf(UINT command)
{
    return GetCommandManager()->GetCmdImage(command, FALSE);
}

// Null if the bar has no such button or it is of another class. The boxes filled in
// CreateExplorerToolBar are locals, so later code has to look up the bar's own.
template <class Button>
Button* FindBox(const CZynToolBar& bar, UINT command)
{
    return dynamic_cast<Button*>(bar.FindButton(command));
}

}

// Loads the bar from its resource and then puts labels and boxes in place of the buttons with the
// same commands. Each box is filled and has its item selected before it is handed over. Has to run
// before OnChangeVisualManager, which reads the boxes.
BOOL CMainFrame::CreateExplorerToolBar()
{
    constexpr DWORD style =
        WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER | CBRS_FLYBY | CBRS_TOOLTIPS | CBRS_SIZE_DYNAMIC;
    CZynToolBarImageIds images;
    images.m_nImages = IDR_TOOLBAR_IMAGES;
    if (!m_wndToolBar.CreateEx(this, TBSTYLE_FLAT, style, AFX_IDW_TOOLBAR) ||
        !m_wndToolBar.LoadToolBarEx(IDR_MAINFRAME, images))
        return FALSE;
    m_wndToolBar.SetNavigationButtons(ID_PREV_PANE, ID_NEXT_PANE, 0, 0, 0, 0, TRUE);

    m_wndToolBar.ReplaceButton(ID_THEME_LABEL, CZynToolbarLabel(ID_THEME_LABEL, u"Visual manager:"));
    CZynToolbarComboBoxButton theme(ID_THEME, ImageOf(ID_THEME), CBS_DROPDOWNLIST, 225);
    for (const auto& entry : themes)
        theme.AddItem(entry.name);
    theme.m_strText = u"Visual manager";
    // A stored position may lie outside the list: with 40 rows, 60 becomes 39 and -1 becomes 0.
    m_nVisualTheme = std::clamp(m_nVisualTheme, 0, int(std::size(themes)) - 1);
    theme.SelectItem(m_nVisualTheme);
    m_wndToolBar.ReplaceButton(ID_THEME, theme);

    m_wndToolBar.ReplaceButton(ID_ACCENT_LABEL, CZynToolbarLabel(ID_ACCENT_LABEL, u"Accent color:"));
    CZynToolbarColorComboBoxButton accent(ID_ACCENT, ImageOf(ID_ACCENT), 170);
    accent.FillThemeColors();
    for (const auto& own : ownColors)
        accent.AddItem(own.name, own.color);
    accent.m_strText = u"Accent color";
    // The upper bound is known only now that the theme's colours and those of the demo are both in
    // the box.
    m_nAccentColor = std::clamp(m_nAccentColor, 0, int(accent.GetCount()) - 1);
    accent.SelectItem(m_nAccentColor);
    m_wndToolBar.ReplaceButton(ID_ACCENT, accent);

    m_wndToolBar.SetButtonTextOrStyle(m_wndToolBar.CommandToIndex(ID_AUTO_HIDE_SCROLL_BARS), nullptr, TRUE, FALSE);
    m_wndToolBar.EnableCustomizeButton(TRUE, 0, CString(), FALSE, 1);
    return TRUE;
}

// Applies what the boxes show; it serves their commands, their selections and the start of the
// window. The theme comes first, then its accent, then the buttons it permits, and after that the
// windows are told and redrawn.
void CMainFrame::OnChangeVisualManager()
{
    CWaitCursor wait;
    auto* themeBox = FindBox<CZynToolbarComboBoxButton>(m_wndToolBar, ID_THEME);
    if (!themeBox)
        return;
    // No selection counts as the first row, which also keeps the index into the table from being
    // negative.
    m_nVisualTheme = std::max(0, themeBox->GetCurSel());
    static_cast<CZynWinApp*>(AfxGetApp())->SetVisualTheme(themes[m_nVisualTheme].theme);

    // Asked for after the change, so that the tests below see the theme just chosen.
    CZynVisualManager* theme = CZynVisualManager::GetInstance();
    CList<UINT, UINT> hidden;
    if (!IsOfClass(theme, "CZynVisualManagerVS2012")) { // the others have no accent colour
        hidden.AddTail(ID_ACCENT_LABEL);
        hidden.AddTail(ID_ACCENT);
    } else if (auto* accentBox = FindBox<CZynToolbarColorComboBoxButton>(m_wndToolBar, ID_ACCENT)) {
        // Position 0 becomes index -1 and position 3 becomes 2, while 11 is the first of ownColors
        // and is passed as a colour. A theme without accents skips this, so m_nAccentColor is
        // stored unchanged below.
        m_nAccentColor = std::max(0, accentBox->GetCurSel());
        // The first entry is the theme's own choice, ten of its palette follow, then come those of the demo.
        if (m_nAccentColor > 10)
            CZynVisualManagerVS2012::SetCustomAccentColor(accentBox->GetSelectedColor(), TRUE);
        else
            CZynVisualManagerVS2012::SetAccentColorIndex(m_nAccentColor - 1);
    }
    if (!theme->SupportsCompactScrollBars())
        hidden.AddTail(ID_AUTO_HIDE_SCROLL_BARS);
    // Handed over even when it is empty, so that buttons hidden for the earlier theme can come
    // back. The bar is then laid out for the buttons that are left.
    CZynToolBar::SetNonPermittedCommands(hidden);
    m_wndToolBar.AdjustSizeImmediate();

    // SendMessage returns when the message has been handled, so the next line already works with
    // the new theme's buttons.
    SendMessage(ZYLM_CHANGEVISUALMANAGER);
    m_wndShortcutsPane.EnsureVisible(GetActiveViewIndex()); // the buttons have another height
    RedrawWindow(nullptr, nullptr, RDW_FRAME | RDW_UPDATENOW | RDW_ALLCHILDREN | RDW_ERASE | RDW_INVALIDATE);
    // Both are positions in the boxes, as the constructor expects them. At the start this also
    // writes back values that had to be brought into range.
    GetWorkspace()->WriteInt(u"VisualManager", m_nVisualTheme);
    GetWorkspace()->WriteInt(u"AccentColor", m_nAccentColor);
}

void CMainFrame::OnUpdateVisualManager(CCmdUI* cmdUI)
{
    // Serves both boxes: in high contrast neither theme nor accent can be chosen.
    cmdUI->Enable(!SystemInfo().IsHighContrastMode());
}
