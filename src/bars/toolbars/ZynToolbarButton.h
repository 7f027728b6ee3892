#pragma once
// An item of a toolbar, menu bar or popup menu: a command with its image and text, laid out and owned by its bar. It
// is no window; those that host a control keep that window and answer it from GetHwnd.

#include <functional>

#include "platform/platform.h"

class CZynImageStrip;
class CZynPopupMenu;
class CZynRibbonButton;
class CZynToolBar;
class CZynUserTool;
class CZynXmlDocument;
class CZynXmlElement;
class CZynToolTipCtrl;
class CZynToolbarButtonContentDlg;
class CZynToolbarMenuButton;
class COleDataObject;
class COleDataSource;
struct CZynAccessibilityData;

class CZynToolbarButton : public CObject
{
    DECLARE_SERIAL(CZynToolbarButton)

public:
    // Values of the system's own toolbars
    enum StyleBits : UINT {
        Separator = 0x1,
        CheckBox = 0x2,
        Checked = 0x10000,
        Pressed = 0x20000,
        Disabled = 0x40000,
        Indeterminate = 0x100000,
        ColumnBreak = 0x20000000,
    };
    // Looks, in the order that the visual manager knows them
    enum State { Normal, Marked, Hot };
    enum : int { NoImage = -1, ImageOfCommand = -2 };

    CZynToolbarButton() = default;
    CZynToolbarButton(UINT id, int image, LPCTSTR text = nullptr, BOOL userImage = FALSE, BOOL locked = FALSE);
    ~CZynToolbarButton() override;

    BOOL IsSeparator() const { return (m_nStyle & Separator) != 0; }
    BOOL IsChecked() const { return (m_nStyle & Checked) != 0; }
    BOOL IsPressed() const { return (m_nStyle & Pressed) != 0; }
    BOOL IsDisabled() const { return (m_nStyle & Disabled) != 0; }
    BOOL IsIndeterminate() const { return (m_nStyle & Indeterminate) != 0; }
    BOOL HasCommand() const { return m_nID != 0 && m_nID != UINT(-1); }
    int GetImage() const { return m_bUserButton ? m_nUserImage : m_nImage; }

    // --- Contents
    void Serialize(CArchive& archive) override;
    virtual void CopyFrom(const CZynToolbarButton& other);
    virtual BOOL CompareWith(const CZynToolbarButton& other) const { return m_nID == other.m_nID; }
    virtual COleVariant GetValue() const { return COleVariant(); }
    virtual void CopyFromSameCommand() {} // take over what another button of the command shows
    virtual void SetImage(int image);     // of a separator: its width
    virtual void SetStyle(UINT style) { m_nStyle = style; }
    virtual void SetRadio(BOOL on) {}
    virtual void ResetImageToDefault();
    virtual void LoadDefaultText() {}          // in the language of now
    virtual BOOL GetText(CString& text) const; // translated; of the command, when the button has none
    virtual CString GetDisplayText() const;    // as drawn
    static TCHAR GetTextMnemonic(const CString& text);

    // --- Place and size
    virtual CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz);
    virtual CRect GetRect() const { return m_rect; }
    virtual void SetRect(const CRect& rect);
    virtual void OnMove() {}
    virtual void OnSize(int width) {}
    virtual void OnShow(BOOL show) {}
    virtual BOOL CanBeStretched() const { return FALSE; }
    virtual BOOL IsVisibleButton() const;
    virtual BOOL CanBeHidden() const { return FALSE; } // when its bar leaves out what is empty
    virtual BOOL CanBeShownOnCustomizeMenu() const { return TRUE; }
    virtual BOOL IsFirstInGroup() const;
    virtual BOOL IsLastInGroup() const;
    virtual BOOL WantsExtraPadding() const { return m_bExtraPadding; }
    virtual BOOL OnDpiChanged(UINT oldDpi, UINT newDpi) { return FALSE; } // TRUE: its size is another
    int NormalizeLength(int length) const;

    // --- Drawing
    virtual void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                        BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE);
    virtual int OnDrawOnCustomizeList(CDC* dc, const CRect& rect, BOOL selected); // the width used
    virtual int DrawButtonText(CDC* dc, const CString& text, CRect rect, UINT format, COLORREF color, int state);
    virtual BOOL KeepsTextColor() const { return FALSE; }
    virtual BOOL HasBorder() const { return TRUE; }
    virtual HBRUSH OnCtlColor(CDC* dc, UINT color) { return nullptr; }
    virtual void Redraw();
    virtual void RedrawHostedWindow();
    virtual BOOL IsExplorerNavigationButton() const { return FALSE; }
    virtual BOOL HasFlatNavigationLook() const { return FALSE; }
    virtual LRESULT SetOnGlass(BOOL on);
    void FillBackground(CDC* dc, CRect rect, BOOL highlight, BOOL checkedImageFrame = FALSE);
    BOOL IsHighlighted() const;

    // --- Badges of the command
    virtual BOOL HasBadge() const;
    virtual CSize GetBadgeSize() const;
    virtual CRect GetBadgeRect() const;
    virtual void DrawBadge(CDC* dc);

    // --- Mouse, keyboard and command. TRUE: the button did what there was to do.
    virtual BOOL OnClick(CWnd* parent, BOOL delay = TRUE) { return FALSE; }
    virtual BOOL OnClickUp() { return FALSE; }
    virtual void OnDblClk(CWnd* parent) {}
    virtual void OnCancel() {} // a press ended without a command
    virtual void OnCancelMode() {}
    virtual void OnMouseMoveOverButton(CPoint point) {} // (-1, -1): the mouse has left
    virtual BOOL NotifyCommand(int code) { return FALSE; }
    virtual int GetChoiceCode() const { return CN_COMMAND; } // of a field, what tells a change; its handler will do
    virtual BOOL HasOwnHelp() const { return FALSE; }
    virtual BOOL IsDroppedDown() const { return FALSE; }
    virtual BOOL IsListDroppedDown() const { return FALSE; }
    virtual BOOL GetKeyboardShortcut(CString& text) const;
    virtual void OnHiddenCommandChanged(BOOL visible) {}

    // --- The bar and the hosted window
    virtual void OnChangeParentWnd(CWnd* parent);
    virtual HWND GetHwnd() const { return nullptr; }
    virtual void EnableWindow(BOOL enable = TRUE);
    virtual BOOL IsWindowVisible() const;
    virtual BOOL IsWindowHidden() const { return TRUE; }
    virtual BOOL IsOwnerOf(HWND window) const;
    virtual BOOL HasFocus() const;
    virtual void TakeFocus() { ::SetFocus(GetHwnd()); }
    virtual void ReleaseFocus();
    virtual void OnGlobalFontsChanged() {}
    virtual void OnThemeChanged() {}
    // The frame whose extra answers count for the button; one that scales images may put their scale into the value.
    virtual CFrameWnd* QueryHostFrame(CWnd* window, double* value = nullptr) const;
    BOOL IsOnDockedToolbar() const;
    BOOL IsCustomizing() const;

    // --- Tooltips, descriptions, screen readers, search
    virtual BOOL GetCustomToolTipText(CString& text) const { return FALSE; }
    virtual BOOL AddToolTip(CWnd* bar, int tool, CToolTipCtrl* tip, LPCTSTR text) { return FALSE; }
    virtual BOOL GetCustomDescription(CString& text) const;
    virtual void SetCustomDescription(const CString& text) { m_strDescription = text; }
    virtual BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data);
    virtual IAccessible* GetAccessibleObject() { return nullptr; }
    using SearchResults = CArray<CZynRibbonButton*, CZynRibbonButton*>; // owned by who asks
    virtual BOOL MatchesSearch(const CStringArray& words, SearchResults& results, const CString& prefix, int maximum);
    virtual BOOL AddToSearchResults(const CString& prefix, SearchResults& results, int maximum); // TRUE: it is full

    // --- Menus
    virtual BOOL ExportToMenuButton(CZynToolbarMenuButton& button) const;
    virtual HMENU CreateMenu() const { return nullptr; } // the caller's

    // --- Customization and transfer
    virtual BOOL CanBeCustomized() const;
    virtual BOOL CanBeDragged() const { return TRUE; } // others are neither moved nor stored
    virtual BOOL CanBeDropped(CZynToolBar* target) const { return TRUE; }
    virtual BOOL OnBeginDrag() { return TRUE; }                     // FALSE: stay
    virtual BOOL OnBeforeDrop(CZynToolBar* target) { return TRUE; } // FALSE: don't come
    virtual void OnAfterDrop() {}
    virtual BOOL OnCustomizeMenu(CMenu* menu) { return FALSE; }
    virtual void OnAddToCustomizePage() {}
    virtual BOOL PrepareDrag(COleDataSource& source);
    static void ReadList(CArchive& archive, CObList& buttons);         // whose owner they belong to
    static CZynToolbarButton* CreateFromOleData(COleDataObject* data); // the caller's; null for other data
    static CLIPFORMAT GetClipboardFormat();

    virtual void WriteXML(CZynXmlDocument& document, CZynXmlElement& parent, LPCTSTR name);
    virtual void SaveToXML(CZynXmlElement& element);
    virtual void SaveChildrenToXML(CZynXmlDocument& document, CZynXmlElement& element) {}
    virtual void LoadFromXML(const CZynXmlElement& element);
    virtual void LoadChildFromXML(const CZynXmlElement& child) {}
    virtual CString GetXMLText() const { return CString(); }

    // --- The dialog that stands in for a control which has no room on its bar. `cancelled` is set to 0 by OK.
    virtual BOOL HasContentDialog() const { return FALSE; }
    virtual CSize GetContentSize() { return CSize(0, 0); }
    virtual CWnd* CreateContentControl(CWnd* dialog, const CRect& rect) { return nullptr; }
    virtual BOOL ApplyContentResult(CWnd* control) { return TRUE; }
    virtual void OnContentControlCreated() {}
    virtual void OnContentDialogClosed() {}
    virtual BOOL ShowCommandContent(BOOL& cancelled); // of this button or any other of its command
    virtual BOOL ShowContentDialog(BOOL& cancelled);  // FALSE: there is none

    // --- For all buttons
    static inline BOOL m_bNormalizeDpi = FALSE;       // controls on toolbars tell their width as it is at 96 DPI
    static inline BOOL m_bWrapTextLabels = TRUE;      // texts under images may take two lines
    static inline BOOL m_bRecordCommandImages = TRUE; // an image set on a button becomes its command's
    static inline CString m_strClipboardFormat;       // empty: a name of this process alone

    BOOL m_bUserButton = FALSE; // the image is one that a user drew
    UINT m_nID = 0;
    UINT m_nStyle = 0;
    CString m_strText;        // empty: the command's
    CString m_strCommandName; // the text that it got by itself, in the language of then; not stored
    BOOL m_bText = FALSE;
    BOOL m_bImage = TRUE;
    BOOL m_bWrap = FALSE;       // the last of its row
    BOOL m_bWholeText = TRUE;   // menus shorten other texts to fit
    BOOL m_bTextBelow = FALSE;  // set by the bar
    BOOL m_bNewCommand = FALSE; // comes from the list of commands
    BOOL m_bReturned = FALSE;   // stood on its bar in the last run
    DWORD_PTR m_dwItemData = 0; // of a menu's item
    CRect m_rect = CRect(0, 0, 0, 0);
    int m_nImage = NoImage; // of a separator: its width; below 1 the usual one
    int m_nUserImage = NoImage;
    BOOL m_bLocked = FALSE;         // draws images of its bar, not the command's
    BOOL m_bHiddenByLayout = FALSE; // no room
    CSize m_sizeText = CSize(0, 0); // under the image
    BOOL m_bNoBackground = FALSE;
    BOOL m_bExtraPadding = FALSE;
    BOOL m_bHorz = TRUE;
    BOOL m_bParentCustomizing = FALSE;
    BOOL m_bVisible = TRUE;
    CWnd* m_pWndParent = nullptr;
    BOOL m_bOnGlass = FALSE;
    BOOL m_bDragging = FALSE; // while it is written for a drag
    BOOL m_bCustomizationLocked = FALSE;
    BOOL m_bExtraWidth = FALSE;
    BOOL m_bShareContent = FALSE;
    BOOL m_bCreatingContent = FALSE;
    BOOL m_bContentCanCancel = TRUE;
    BOOL m_bShowSharedContent = FALSE;
    BOOL m_bHighlighted = FALSE; // while it is drawn
    BOOL m_bRibbonTexts = FALSE; // translated as texts of the ribbon
    BOOL m_bTabbedText = FALSE;  // a label and a shortcut with a tab between them
    CZynToolbarButtonContentDlg* m_pContentDlg = nullptr;
    CZynToolTipCtrl* m_pToolTip = nullptr; // set while it is shown inside a tooltip

    // While menus are kept in memory, streams hold every field, whatever version the workspace's data have.
    static inline BOOL m_bStoreAllFields = FALSE;

protected:
    // Do the streams of now hold the fields that came with a version (such as 0x60410)? Asked before reading and
    // writing.
    BOOL HasFieldsOf(int version) const;
    // Makes the hosted window anew; who types in it goes on in the new one.
    void RenewWindow(const std::function<void()>& destroy);
    void DrawTextBelowControl(CDC* dc, BOOL highlight, UINT format = DT_WORDBREAK);
    CZynUserTool* GetUserTool() const; // null: the button is for another command

    CString m_strDescription;

private:
    CSize GetBaseSize(CSize defaultSize, BOOL horz) const;
    int GetMenuBarInset() const;
    CRect GetTextBelowRect(CRect rect) const; // in a button's own
    void DrawVerticalCue(CDC* dc, CPoint origin, int height, COLORREF color) const;
    CString GetMeasuredText() const;
    int GetTextCategory() const;
};

// A text on a toolbar.
class CZynToolbarLabel : public CZynToolbarButton
{
    DECLARE_SERIAL(CZynToolbarLabel)

public:
    explicit CZynToolbarLabel(UINT id = 0, LPCTSTR text = nullptr);

    void OnDraw(CDC* dc, const CRect& rect, CZynImageStrip* images, BOOL horz = TRUE, BOOL customize = FALSE,
                BOOL highlight = FALSE, BOOL border = TRUE, BOOL grayDisabled = TRUE) override;
    CSize OnCalculateSize(CDC* dc, const CSize& defaultSize, BOOL horz) override;
    BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) override;
};
