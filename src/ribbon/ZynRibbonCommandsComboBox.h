#pragma once
// The box that finds commands: what is typed is sought in the texts of the ribbon, and a menu below offers what fits.

#include "ribbon/ZynRibbonEdit.h"
#include "ribbon/ZynRibbonPanelMenu.h"

// Sent to the frame with each search (ZYLM_ON_GET_RIBBON_COMMANDS_MENU_CUSTOM_ITEMS). What it adds stands below the
// commands; the box owns it.
struct CZynRibbonSearchItems {
    CString m_strText;
    CString m_strPreviousText;
    CZynRibbonElementArray m_elements;
};

class CZynRibbonCommandsComboBox;

class CZynCommandsMenu : public CZynRibbonPanelMenu
{
    DECLARE_DYNAMIC(CZynCommandsMenu)

public:
    CZynCommandsMenu(CZynRibbonCommandsComboBox& box, const CZynRibbonElementArray& elements);
    ~CZynCommandsMenu() override;

    BOOL HandlesKeys() const override { return TRUE; }
    BOOL KeepsOwnerFocus() const override { return TRUE; } // who types goes on typing

private:
    WeakRef<CZynRibbonCommandsComboBox> m_box;
};

class CZynRibbonCommandsComboBox : public CZynRibbonEdit
{
    DECLARE_DYNCREATE(CZynRibbonCommandsComboBox)

public:
    enum Display { Box, BoxInCaption, Button }; // a button opens into the box

    explicit CZynRibbonCommandsComboBox(UINT id = 0, LPCTSTR prompt = nullptr, int width = 200);
    ~CZynRibbonCommandsComboBox() override;

    void SetDisplay(int mode, int iconStyle);                      // by the bar
    void SetSearchIconColor(COLORREF color) { m_clrIcon = color; } // by the theme, before the icon is drawn
    BOOL ClearResults();                                           // FALSE: the box went with its menu
    BOOL CloseResultsMenu();                                       // TRUE: none is open any more

    BOOL IsCommandSearchBox() const override { return TRUE; }
    BOOL IsCollapsed() const override { return m_nDisplay == Button; }
    BOOL SendCommand(BOOL) override { return FALSE; } // what it finds sends its own
    BOOL OnEditChange() override;
    void OnEditKillFocus() override;
    BOOL OnProcessKey(UINT key) override;
    void DrawSearchIcon(CDC* dc, CRect rect) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

private:
    enum IconStyle { IconOfPlace, IconOfTheme, ColoredIcon };

    void Search(const CStringArray& words, CZynRibbonElementArray& results) const;
    BOOL IsShown(const CZynRibbonElementArray& results) const;
    void ShowResults(const CZynRibbonElementArray& results, const CString& previousText);
    static void DiscardAll(CZynRibbonElementArray& elements);
    void HighlightWords(const CStringArray& words) const;

    int m_nDisplay = Box;
    int m_nIconStyle = IconOfPlace;
    COLORREF m_clrIcon = NoColor;
    COLORREF m_clrIconLoaded = NoColor;
    CZynImageStrip m_icon;
    CString m_strSearched;
    std::vector<WeakRef<CZynBaseRibbonElement>> m_results;
    CZynRibbonElementArray m_arOwnItems; // what the frame has added or found, and the separator; owned
};
