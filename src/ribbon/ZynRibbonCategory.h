#pragma once
// One page of the ribbon: the panels that stand under one tab, the tab itself, and the images that their elements draw.
// The bar gives the active category its place; the category makes its panels fit, and scrolls what still has no room.

#include <memory>

#include "drawing/ZynImageStrip.h"
#include "ribbon/ZynRibbonCategoryScroll.h"
#include "ribbon/ZynRibbonPanel.h"
#include "ribbon/ZynRibbonTab.h"

class CZynRibbonContextCaption;
class CZynRibbonLabel;
class CZynRibbonMinimizeButton;
class CZynRibbonUserChanges;

class CZynRibbonCategory : public CZynBaseAccessibleObject
{
    DECLARE_DYNCREATE(CZynRibbonCategory)

public:
    using Panels = CArray<CZynRibbonPanel*, CZynRibbonPanel*>;

    CZynRibbonCategory();
    // The images are of the application; 0: none. "name\nkeys", or keys after an "&".
    CZynRibbonCategory(CZynRibbonBar* bar, LPCTSTR name, UINT smallImages = 0, UINT largeImages = 0,
                       CSize smallSize = CSize(16, 16), CSize largeSize = CSize(32, 32), UINT mediumImages = 0,
                       CSize mediumSize = CSize(20, 20));
    explicit CZynRibbonCategory(CZynRibbonBar* bar); // a working copy for customization
    ~CZynRibbonCategory() override;

    // For categories made of a runtime class; the constructors call it.
    void CommonInit(CZynRibbonBar* bar = nullptr, LPCTSTR name = nullptr, UINT smallImages = 0, UINT largeImages = 0,
                    CSize smallSize = CSize(0, 0), CSize largeSize = CSize(0, 0), UINT mediumImages = 0,
                    CSize mediumSize = CSize(0, 0));

    // --- Name and keys
    void SetName(LPCTSTR name);
    const CString& GetName() const { return m_strName; }
    void SetKeys(LPCTSTR keys) { m_tab.SetKeys(keys); }
    CString GetDisplayName(BOOL upper = FALSE, BOOL withoutCustomization = FALSE) const;

    // --- Panels, which it owns
    CZynRibbonPanel* AddPanel(LPCTSTR name, HICON icon = nullptr, CRuntimeClass* runtimeClass = nullptr,
                              BOOL autoDestroyIcon = TRUE, int index = -1); // null: the class is no panel
    CZynRibbonPanel* AddPanel(LPCTSTR name, CZynImageStrip* images, int imageIndex, int index = -1);
    void InsertPanel(CZynRibbonPanel* panel, int index = -1, BOOL assignID = TRUE);
    void InsertCustomPanel(CZynRibbonPanel* panel, int index = -1);
    BOOL RemovePanel(int index, BOOL destroy = TRUE);
    // On the bar itself: neither in a popup nor as a working copy.
    BOOL StandsOnRibbon(const CZynRibbonPanel* panel) const;
    int GetPanelCount() const { return int(m_arPanels.GetSize()); }
    CZynRibbonPanel* GetPanel(int index) const; // null beside the range
    int GetPanelIndex(const CZynRibbonPanel* panel) const;
    BOOL ContainsPanel(const CZynRibbonPanel* panel) const { return GetPanelIndex(panel) >= 0; }
    CZynRibbonPanel* FindPanelWithElement(const CZynBaseRibbonElement* element) const;
    CZynRibbonPanel* FindPanelCopiedFrom(const CZynRibbonPanel* panel) const;
    CZynRibbonPanel* FindPanelByID(int id) const;  // for customization
    virtual CZynRibbonPanel* GetMainPanel() const; // of the application menu; null elsewhere
    void GetVisiblePanels(Panels& panels) const;
    void GetPanelsInOrder(Panels& panels) const; // as the user has put them

    // --- Elements that stand on no panel: for the quick access toolbar and the lists of commands
    void AddHidden(CZynBaseRibbonElement* element); // which it owns
    const CZynRibbonElementArray& GetHiddenElements() const { return m_arHidden; }

    // --- Search among panels and hidden elements
    CZynBaseRibbonElement* FindByID(UINT id, BOOL panelsOnly = FALSE, BOOL nonCustom = FALSE,
                                    BOOL skipHiddenInMode = FALSE) const;
    void GetElementsByID(UINT id, CZynRibbonElementArray& elements) const;
    void GetElements(CZynRibbonElementArray& elements) const;
    void FindByText(const CString& text, CZynRibbonElementArray& elements) const;
    BOOL BuildSearchResults(const CStringArray& words, CZynRibbonElementArray& results, int maximum,
                            BOOL inDescriptions = FALSE, BOOL allWords = TRUE);
    void CollectCommandIDs(CZynCommandIdList& commands, BOOL skipPanels = FALSE, BOOL includeCustom = TRUE) const;
    CZynBaseRibbonElement* GetDroppedDown() const;
    CZynBaseRibbonElement* GetFocused() const;
    CZynBaseRibbonElement* HitTest(CPoint point, BOOL checkPanelCaption = FALSE) const;
    CZynRibbonPanel* GetPanelFromPoint(CPoint point) const;

    // --- State
    virtual void GiveUp(); // with all that it holds; called by ribbon::Discard
    CZynRibbonBar* GetRibbonBar() const { return m_pRibbonBar; }
    CWnd* GetParentWnd() const override;
    CZynRibbonTab& GetTab() { return m_tab; }
    const CZynRibbonTab& GetTab() const { return m_tab; }
    const CRect& GetRect() const { return m_rect; }
    void SetRect(const CRect& rect) { m_rect = rect; } // RecalcLayout follows
    BOOL IsActive() const { return m_bActive; }
    void SetActive(BOOL active);
    BOOL IsVisible() const { return m_bVisible; } // its tab is shown
    void SetVisible(BOOL visible) { m_bVisible = visible; }
    virtual BOOL IsHiddenInAppMode() const;
    virtual BOOL UsesGrayDisabledImages() const;
    BOOL IsTabStyleMainButton() const;
    BOOL IsSimplifiedMode() const { return m_bSimplified; }
    void SetSimplifiedMode(BOOL on);
    void SetVertical(BOOL vertical); // the panels stand below each other
    BOOL IsVertical() const { return m_bVertical; }
    CZynRibbonPanelMenuBar* GetPopup() const { return m_pPopup; } // that shows it; null: the ribbon bar does
    void SetPopup(CZynRibbonPanelMenuBar* popup) { m_pPopup = popup; }
    CZynBaseRibbonElement* GetParentMenuOwner() const;
    CZynRibbonMinimizeButton* GetMinimizeButton() const { return m_pMinimizeButton; }
    CZynRibbonCategoryScroll& GetScrollButton(BOOL left) { return left ? m_btnScrollLeft : m_btnScrollRight; }
    BOOL CanScroll(BOOL left) const;
    int GetScrollOffset() const { return m_nScrollOffset; }
    void ExpandRibbon(BOOL expand, BOOL updateButton);
    void ShowAsPopup(int left, int top, int right, int bottom); // of a minimized ribbon; on the screen
    virtual BOOL ShowMoreCommandsMenu(CPoint point);

    // --- Layout
    virtual void RecalcLayout(CDC* dc);
    virtual void ReposPanels(CDC* dc);
    virtual void ReposPanelsVertical(CDC* dc);
    virtual BOOL ScrollHorizontally(BOOL left, int step = 0);
    virtual BOOL ScrollVertically(BOOL up, int step = 0);
    void UpdateScrollButtons();
    void EnsureVisible(CZynBaseRibbonElement* element);
    int GetMinWidth(CDC* dc);
    int GetMaxHeight(CDC* dc); // that its panels want, with the row of tabs
    BOOL FitsWidth(int width);
    void ResetPanelsReduction();
    void ResetPanelsLayout();
    void RecalcPanelWidths(CDC* dc);
    void SetCollapseOrder(const CArray<int, int>& order); // -1 after a panel: it collapses at once
    CRect GetPanelArea() const;
    CRect GetScrollArea() const; // between the scroll buttons

    // --- Drawing and images
    virtual void OnDraw(CDC* dc);
    CSize GetImageSize(BOOL large, CWnd* window, BOOL& usedDefault) const;
    // FALSE: there is no such image.
    virtual BOOL DrawImage(CDC* dc, CRect rect, CZynBaseRibbonElement* element, BOOL large, int image, BOOL center);
    void ResetTintedImages();
    enum ImageKind { SmallImages, LargeImages, MediumImages, ImageKinds }; // medium: of a simplified ribbon
    CZynImageStrip& GetImages(ImageKind kind) { return m_images[kind].m_normal; }

    // --- Mouse and keyboard
    virtual CZynRibbonPanel* OnMouseMove(CPoint point); // the panel that was highlighted until now
    virtual CZynBaseRibbonElement* OnLButtonDown(CPoint point);
    virtual void OnLButtonUp(CPoint point);
    virtual void OnCancelMode();
    CZynRibbonPanel* HighlightPanel(CZynRibbonPanel* target, CPoint point);
    virtual BOOL OnKey(UINT key);
    void GetVisibleElements(CZynRibbonElementArray& elements);
    CZynBaseRibbonElement* GetFirstVisibleElement();
    CZynBaseRibbonElement* GetLastVisibleElement();

    // --- For all panels and elements
    virtual void OnUpdateCmdUI(CZynRibbonCmdUI* cmdUI, CCmdTarget* target, BOOL disableIfNoHandler);
    // TRUE: it comes from the window of one of its elements.
    virtual BOOL NotifyControlCommand(BOOL accelerator, int notifyCode, WPARAM wParam, LPARAM lParam);
    virtual void ShowChildWindows(BOOL show = TRUE);
    virtual void ResetChildWindows();
    virtual void UpdateChildWindowState();
    virtual void OnFontChanged();
    virtual void OnChangeDPI(UINT oldDpi, UINT newDpi);
    void OnChangeVisualManager();
    void UpdateShortcutText();
    void SetPadding(CSize padding);

    // --- Copies and customization
    virtual void CopyFrom(const CZynRibbonCategory& other);
    CZynRibbonCategory* CreateCustomizationCopy(CZynRibbonBar* bar) const; // the caller's
    void RemoveCustomPanels(BOOL keep); // those made since customization began; the others lose their marks
    void ApplyCustomization(const CZynRibbonUserChanges& changes);
    void SetContext(UINT contextID); // 0: an ordinary tab

    // --- Screen readers. Its children: the visible panels, the scroll buttons, the minimize button.
    HRESULT get_accParent(IDispatch** parent) override;
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** childObject) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accNavigate(LONG direction, VARIANT start, VARIANT* end) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    BOOL OnSetAccData(LONG child) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;

    int m_nID = -1; // for customization
    UINT m_nApplicationModes = UINT(-1);
    DWORD_PTR m_dwData = 0;        // the caller's
    BOOL m_bOwnPanelOrder = FALSE; // the user's order doesn't count
    UINT m_nContextID = 0;
    CZynRibbonContextCaption* m_pContextCaption = nullptr; // null: it is always shown
    BOOL m_bCustom = FALSE;                                // made by the user
    BOOL m_bPending = FALSE;                               // since customization began; not shown yet
    BOOL m_bRemoved = FALSE;                               // goes when customization ends
    BOOL m_bResetPanelsOnHide = FALSE;
    BOOL m_bScrollButtons = TRUE;
    LONGLONG m_nActivationTime = -1; // milliseconds; -1: it isn't active
    CString m_strImagesResource;     // where the small images come from

protected:
    struct Images {
        CZynImageStrip m_normal;
        CZynImageStrip m_disabled;
        CZynImageStrip m_tinted;
    };

    void ResetLayoutCaches();

    CString m_strName;
    BOOL m_bActive = FALSE;
    BOOL m_bVisible = TRUE;
    BOOL m_bVertical = FALSE;
    BOOL m_bSimplified = FALSE;
    Panels m_arPanels;
    CZynRibbonElementArray m_arHidden;
    CZynRibbonBar* m_pRibbonBar = nullptr;
    CZynRibbonPanelMenuBar* m_pPopup = nullptr;
    CRect m_rect = CRect(0, 0, 0, 0);

    CZynRibbonTab m_tab;
    CZynRibbonCategoryScroll m_btnScrollLeft{TRUE};
    CZynRibbonCategoryScroll m_btnScrollRight{FALSE};
    CZynRibbonMinimizeButton* m_pMinimizeButton = nullptr; // owned

    // Layout. -1: to be computed
    int m_nScrollOffset = 0;
    int m_nLastWidth = -1;
    int m_nLastTop = -1;
    int m_nMinWidth = -1;
    int m_nContentHeight = -1;
    int m_nContentRight = 0;
    int m_nContentWidth = 0;  // of all panels, seen or not
    int m_nMinimizeWidth = 0; // taken from the right
    BOOL m_bMoreContent = FALSE;
    CArray<int, int> m_arCollapseOrder;

    UINT m_nSmallImagesID = 0;
    Images m_images[ImageKinds];

private:
    CRect GetContentRect() const;
    CRect GetMinimizeColumn() const;
    BOOL IsShownOnRibbon() const; // neither minimized nor too small
    BOOL IsPanelHidden(const CZynRibbonPanel* panel) const;
    void AdoptPanel(CZynRibbonPanel* panel, int index);
    void HidePanel(CDC* dc, CZynRibbonPanel* panel);
    void UpdateMinimizeButton();
    void PlaceMinimizeButton();
    void ReducePanels(CDC* dc);
    BOOL ReduceInOrder(int width);
    BOOL ReduceWidestPanel();
    int GetMaxScrollOffset() const;
    void RedrawArea();
    BOOL ScrollTo(int offset);
    int Scale(int value) const;
    void LoadImages(ImageKind kind, UINT id, CSize size, CSize standard);
    void ScaleImages(CZynImageStrip& strip, CSize size, CSize standard);
    void MakeDisabledImages(ImageKind kind);
    void CopyButtonsFrom(const CZynRibbonCategory& other);
    ImageKind GetImageKind(BOOL large) const;
    void DeleteMoreCommandsLabels();
    BOOL MoveFocus(CZynBaseRibbonElement* from, CZynBaseRibbonElement* to, const CZynRibbonElementArray& elements);
    CZynBaseAccessibleObject* GetAccChildObject(LONG child);

    CZynRibbonElementArray m_arMoreCommandsLabels; // owned
};
