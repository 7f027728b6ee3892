#pragma once
// The frame's menu as a bar: it can be docked, arranged by the user, and follows the theme. Its buttons are the menu's
// top items. A frame whose documents have menus of their own changes between them; each keeps its buttons in the menu
// cache and in the registry.

#include <memory>
#include <vector>

#include "bars/toolbars/ZynToolBar.h"

class CMultiDocTemplate;
class CZynLibraryFrame;
class CZynToolbarComboBoxButton;

constexpr UINT ZYN_IDW_MENUBAR = 59398;

class CZynMenuBar : public CZynToolBar
{
    DECLARE_SERIAL(CZynMenuBar)

public:
    CZynMenuBar();
    ~CZynMenuBar() override;

    BOOL Create(CWnd* frame, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_TOP, UINT id = ZYN_IDW_MENUBAR) override;
    BOOL CreateEx(CWnd* frame, DWORD controlStyle = TBSTYLE_FLAT, DWORD style = WS_CHILD | WS_VISIBLE | CBRS_ALIGN_TOP,
                  CRect borders = CRect(1, 1, 1, 1), UINT id = ZYN_IDW_MENUBAR) override;

    // --- The menu that it shows
    virtual void CreateFromMenu(HMENU menu, BOOL isDefault = FALSE, BOOL force = FALSE);
    virtual void OnSetDefaultMenu(HMENU menu) {}
    HMENU GetMenuHandle() const { return m_hMenu; }
    HMENU GetDefaultMenu() const { return m_hDefaultMenu; }
    void SetDefaultMenuId(UINT id) { m_nDefaultMenuId = id; } // its resource
    UINT GetDefaultMenuId() const { return m_nDefaultMenuId; }
    virtual BOOL RestoreResourceMenus(); // as the program defines them
    BOOL ResetAllImages() override;
    CString GetDefaultButtonText(const CZynToolbarButton& button) const;
    BOOL SetDefaultButtonText(CZynToolbarButton* button) override;
    virtual BOOL IsButtonTextOnly(const CZynToolbarButton* button) const;
    BOOL IsMenuModeBar(const CZynToolbarButton* button) const override { return IsButtonTextOnly(button); }

    // --- The buttons of a maximized document window
    virtual void SetMaximizeMode(BOOL on, CWnd* child = nullptr, BOOL recalc = TRUE);
    virtual void AddMDIChildButtons(BOOL recalc); // puts them back
    BOOL IsMaximizeMode() const { return m_bMaximizeMode; }

    // --- Commands at its right end, which no stored state holds
    enum CommandButtonKind { NotShown, Shown, ShownScaled }; // the image scaled to the bar's resolution
    void AddCommandButton(std::unique_ptr<CZynToolbarButton> button, CommandButtonKind kind = Shown);
    virtual BOOL InsertCommandButton(BOOL insert, UINT command); // for a while; FALSE: nothing to insert
    void RemoveInsertedCommandButton(UINT command);
    virtual int GetCommandButtonCount() const;
    void SetHelpComboId(UINT id) { m_nHelpComboId = id; }
    CZynToolbarComboBoxButton* GetHelpComboBox() const;

    // --- Shown only while the keyboard needs it
    virtual BOOL IsHiddenMode() const { return m_bHiddenMode; }
    void SetHiddenMode(BOOL hidden);
    void ShowTemporarily(); // and gives it the focus
    void HideIfShownTemporarily();
    BOOL HasMnemonic(UINT character) const;

    // --- In the caption of the frame
    virtual void OnFrameActivate(BOOL active) {}
    virtual BOOL IsInFrameCaption() const { return FALSE; }
    virtual CSize GetLeftCaptionSize() const { return CSize(0, 0); }
    virtual CSize GetRightCaptionSize() const { return CSize(0, 0); }
    virtual CSize GetCaptionTextSize() const { return CSize(0, 0); }

    static void SetShowAllCommands(BOOL on);
    static void SetRecentlyUsedMenus(BOOL on);
    static CFont* GetMenuFont(BOOL horz, CWnd* window);

    // --- As other toolbars do
    void Serialize(CArchive& archive) override;
    BOOL LoadState(LPCTSTR profile = nullptr, int index = -1, UINT id = UINT(-1)) override;
    BOOL SaveState(LPCTSTR profile = nullptr, int index = -1, UINT id = UINT(-1)) override;
    virtual void LoadResourceButtons(UINT menuId);
    BOOL LoadLastOriginalState(CZynRegistry& registry) override;
    int GetRowHeight() override;
    int GetColumnWidth() override;
    int GetAvailableExpandLength() const override;
    CSize CalcLayout(DWORD mode, int length = -1) override;
    void LayoutButtons() override;
    virtual CRect GetButtonArea() const;
    CRect GetDropIndicatorArea() const override { return GetButtonArea(); }
    int GetTrailingButtonCount() const override { return GetCommandButtonCount(); }
    int FindDropIndex(CPoint point, CRect& rect) const override;
    BOOL SetHighlightedButton(int index) override;
    BOOL OnButtonClicked(CZynToolbarButton* button) override;
    void RestoreFocus() override;
    void OnCustomizeMode(BOOL on) override;
    BOOL PreTranslateMessage(MSG* msg) override;
    INT_PTR OnToolHitTest(CPoint point, TOOLINFO* info) const override;

    BOOL m_bTemplateMenus = TRUE;             // documents' menus keep buttons of their own
    BOOL m_bRemoveFromCacheOnDestroy = FALSE; // the menu's handle dies with the bar
    BOOL m_bMenuOwnedByTemplate = FALSE;      // it lives on without the bar
    CRuntimeClass* m_pMenuButtonClass;        // of top items that are menus

protected:
    afx_msg int OnCreate(LPCREATESTRUCT create);
    afx_msg void OnDestroy();
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnSetFocus(CWnd* old);
    afx_msg void OnKillFocus(CWnd* next);
    afx_msg void OnCancelMode();
    afx_msg void OnTimer(UINT_PTR id);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnSettingChange(UINT flags, LPCTSTR section);
    afx_msg LRESULT OnFitHeight(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

    CFrameWnd* GetOwnerFrame() const; // null once it is gone
    CZynLibraryFrame* GetOwnerLibraryFrame() const;
    CFrameWnd* GetActiveMDIChild() const;

    CRect m_rectCaptionText = CRect(0, 0, 0, 0);

private:
    static constexpr UINT FitHeightMessage = WM_USER + 0x120; // the bar needs another number of rows

    struct CommandButton {
        std::unique_ptr<CZynToolbarButton> button;
        CommandButtonKind kind;
    };

    void BuildFromMenu(HMENU menu);
    void InsertMDIButtons(CWnd& child);
    int GetMDIButtonCount() const; // at the end
    int GetOrdinaryEnd() const;    // where the extra commands and those of a document begin
    bool HasSystemMenuButton() const;
    BOOL IsNavigable(int index) const;
    BOOL MoveHighlight(int step);
    void RestoreCommandButtons();
    void RemoveCommandButtons();
    void Refit();
    void RecalcFrame();
    void ReloadCurrentMenu(BOOL wasMaximized);
    std::vector<CMultiDocTemplate*> GetMenuTemplates() const;
    void LoadMenuState(LPCTSTR path, int index, HMENU menu, UINT resourceId, UINT stateId);
    void UpdateMDIButtonSize();

    HWND m_hwndFrame = nullptr;
    HMENU m_hMenu = nullptr;
    HMENU m_hDefaultMenu = nullptr;
    UINT m_nDefaultMenuId = 0;
    BOOL m_bMaximizeMode = FALSE;
    BOOL m_bHiddenMode = FALSE;
    BOOL m_bShownForCustomization = FALSE;
    BOOL m_bShownTemporarily = FALSE;
    BOOL m_bHasImageButtons = FALSE;
    BOOL m_bLosingFocus = FALSE;
    int m_nLastWidth = 0;
    CSize m_sizeMDIButton = CSize(0, 0);
    UINT m_nHelpComboId = 0;
    std::vector<CommandButton> m_commandButtons;
};
