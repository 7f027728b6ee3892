#pragma once
// The working part of the file dialog: a toolbar with the way to the folder, a tree of folders beside the list of what
// is in the folder, and the fields for name and type. CZynFileDialogEx puts a frame with buttons around it.

#include "controls/ZynComboBox.h"
#include "controls/ZynShellBreadcrumb.h"
#include "controls/ZynShellTree.h"
#include "controls/ZynSplitterWnd.h"
#include "dialogs/ZynDialog.h"
#include "dialogs/ZynFileDialogExplorerToolBar.h"
#include "dialogs/ZynHistoryItem.h"

constexpr DWORD OFN_ALLOWMULTISELECT = 0x00000200;
constexpr DWORD OFN_NODEREFERENCELINKS = 0x00100000;

class CZynFileDialogEx;
class CZynFilePane;

struct CZynFileDialogOptions {
    enum Choice { Off, On, AsTheUserLikes };

    BOOL m_bRecentFiles = FALSE; // the field for the name offers them
    int m_nHiddenFiles = AsTheUserLikes;
    int m_nHiddenFolders = AsTheUserLikes; // in the tree
    int m_nThumbnails = AsTheUserLikes;
    int m_nExpandToCurrent = AsTheUserLikes; // the tree opens the folders on the way
    CString m_strCaption;                    // empty: the usual texts
    CString m_strOKText;
    BOOL m_bFolderMode = FALSE; // a folder is chosen
    int m_nView = LVS_REPORT;   // -1: the last one of any file dialog
};

// Shows folders, and the files that suit the patterns.
class CZynFilePaneList : public CZynShellList
{
public:
    explicit CZynFilePaneList(CZynFilePane& pane) : m_pane(pane) {}

    void SetPatterns(const CString& patterns, BOOL refresh); // between ";"; empty: all files
    void SetTypedPattern(const CString& pattern, BOOL refresh);
    BOOL IsFolder(int item);

    void Refresh() override;
    void Sort(int column, BOOL ascending = TRUE, BOOL add = FALSE) override;
    BOOL IncludeItem(const CZynShellItemInfo* info) override;
    int DoDefaultAction(int item) override;
    void OnAfterRename(int item) override;

    static inline int m_nLastSortColumn = -1;
    static inline BOOL m_bLastSortAscending = TRUE;

private:
    CZynFilePane& m_pane;
    CString m_strPatterns;
    CString m_strTypedPattern; // takes their place
};

class CZynFilePaneSplitter : public CZynSplitterWnd
{
public:
    CZynFilePaneSplitter();

protected:
    afx_msg LRESULT OnChangeCurrentFolder(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()
};

class CZynFilePane : public CZynDialog
{
    DECLARE_DYNAMIC(CZynFilePane)

public:
    CZynFilePane(BOOL open, const CZynFileDialogOptions& options);
    ~CZynFilePane() override;

    BOOL Create(CWnd* parent, const CRect& rect, const OPENFILENAME& ofn);
    BOOL Accept(); // FALSE: the dialog goes on, in another folder perhaps
    const CString& GetPathName() const { return m_strPath; }
    const std::vector<CString>& GetPathNames() const { return m_arPaths; }
    const CString& GetCurrentFolder() const { return m_strFolder; }
    int GetFolderImage() const { return m_nFolderImage; }
    void FocusName();
    void UpdateCommands() { m_wndToolBar.UpdateCommands(); }
    BOOL TranslateShortcut(const MSG& msg);
    void ReadSelection(); // of the list
    BOOL GetCommandTip(UINT command, CString& text) const;

    // --- What happens here is told to the frame.
    virtual BOOL OnOpenItem(); // TRUE: the frame has dealt with the file
    virtual void OnSelectionChanged(int item, const CString& path, BOOL folder);
    virtual void OnFolderAccepted(const CString& folder);
    virtual void OnTypeChanged();

    OPENFILENAME m_ofn{};

protected:
    BOOL PreTranslateMessage(MSG* msg) override;
    BOOL OnInitDialog() override;
    void DoDataExchange(CDataExchange* dx) override;
    void OnOK() override;
    void OnCancel() override;

    afx_msg void OnDestroy();
    afx_msg void OnUp();
    afx_msg void OnBack() { GoHistory(-1); }
    afx_msg void OnForward() { GoHistory(1); }
    afx_msg void OnRefresh();
    afx_msg void OnNewFolder();
    afx_msg void OnChangeView();
    afx_msg void OnView(UINT command);
    afx_msg void OnUpdateUp(CCmdUI* cmdUI);
    afx_msg void OnUpdateHistory(CCmdUI* cmdUI);
    afx_msg void OnUpdateEnabled(CCmdUI* cmdUI) { cmdUI->Enable(); }
    afx_msg void OnUpdateView(CCmdUI* cmdUI);
    afx_msg void OnTypeSelected();
    afx_msg void OnNameChanged();
    afx_msg void OnItemChanged(NMHDR* nmhdr, LRESULT* result);
    afx_msg LRESULT OnChangeCurrentFolder(WPARAM, LPARAM);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM, LPARAM);
    DECLARE_MESSAGE_MAP()

private:
    struct Filter {
        CString m_strText;
        CString m_strPatterns; // empty: all files
    };

    // --- Making it
    void ResolveOptions();
    void CreateToolBar();
    void CreateViews(int treeWidth);
    void ReadFilters();
    void FillName();
    void HideTypes();
    void ShowInitialFolder();

    void GoHistory(int steps);
    void SetView(int view);
    void SetFonts();
    CZynFileDialogEx* GetFrame() const;
    BOOL HasFocus(const CWnd& wnd) const;
    BOOL IsEditing() const; // a name in the list, or the path
    void SetName(const CString& name);
    void CollectNames();

    // --- Accepting (ZynFilePaneAccept.cpp)
    CString GetTypedName();
    CString ResolveName(const CString& name) const;
    BOOL ShowFolder(const CString& path);
    BOOL AcceptFolder(const CString& name);
    BOOL ApplyTypedPattern(const CString& name);
    BOOL AcceptSelection();
    BOOL AcceptFiles(std::vector<CString> files);
    BOOL AcceptFile(CString path);
    void AddDefaultExtension(CString& path) const;
    BOOL CheckOpen(const CString& path);
    BOOL CheckSave(const CString& path);
    BOOL Finish();
    int Ask(UINT text, const CString& name, UINT type = MB_OK | MB_ICONEXCLAMATION);

    BOOL m_bOpen;
    CZynFileDialogOptions m_options;
    std::vector<Filter> m_arFilters;
    CZynComboBox m_wndName;
    CZynComboBox m_wndType;
    CZynFileDialogExplorerToolBar m_wndToolBar;
    CZynFilePaneSplitter m_wndSplitter;
    CZynShellBreadcrumb m_wndBreadcrumb;
    CZynShellTree m_wndTree;
    CZynFilePaneList m_wndList;
    CZynHistoryList m_History;
    BOOL m_bGoingHistory = FALSE;
    BOOL m_bReady = FALSE;
    CString m_strFolder;
    CString m_strFolderItem;   // the selected folder, which opens before anything else
    CString m_strSelectedText; // the name field's text for several files
    CString m_strPath;
    std::vector<CString> m_arPaths;
    int m_nFolderImage = -1; // of the chosen folder

    static inline int m_nLastView = LVS_REPORT;
};
