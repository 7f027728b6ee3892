#pragma once
// What all dialog-like windows of the library share. Dialogs, property sheets and pages, dialog bars and form views own
// one of these and hand it their messages: it gives their controls the library's classes, paints their background,
// keeps little tips beside controls, lays controls out, and draws caption and frame where the theme does so.

#include <array>
#include <map>
#include <memory>
#include <vector>

#include "bars/ZynCaptionButtonRow.h"
#include "dialogs/ZynControlsLayout.h"
#include "drawing/ZynImageStrip.h"
#include "frames/ZynFrameShadow.h"

class CZynDialogHost;
class CZynPopupMenu;
class CZynTitleBarAccessibleObject;

// A sign beside a control that tells more of it; sent with ZYLM_ONDRAWCUSTOMINFOTIP.
struct CZynInfoTip {
    enum Placement { Top = 0, Center = 1, Bottom = 8 };
    static constexpr int CustomImage = 999; // the application draws it

    HWND hWndControl = nullptr;
    CString strText;
    CString strDescription;
    int nPlacement = Top;
    CRect rect = CRect(0, 0, 0, 0); // in client coordinates, as drawn last
    int nImage = 0;
    BOOL bClickable = FALSE;
    CPoint ptOffset = CPoint(0, 0);
    BOOL bSeen = TRUE; // its control was visible when anything was drawn last
};

class CZynDialogSupport
{
public:
    explicit CZynDialogSupport(CWnd* owner);
    virtual ~CZynDialogSupport();
    CZynDialogSupport(const CZynDialogSupport&) = delete;

    // The kinds of controls that can be replaced; an application may name classes of its own for them.
    enum ControlKind {
        KindButton,
        KindGroup,
        KindProgress,
        KindSlider,
        KindEdit,
        KindComboBox,
        KindScrollBar,
        KindSpin,
        KindStatic,
        KindIPAddress,
        KindListBox,
        KindTree,
        KindList,
        KindCount
    };
    static void SetControlClass(ControlKind kind, CRuntimeClass* runtimeClass); // null: the library's

    // The owner's messages pass through here: `next` is what it does with them itself.
    template <class Next>
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam, Next&& next)
    {
        LRESULT result = 0;
        if (BeforeMessage(message, wParam, lParam, result))
            return result;
        const HWND owner = m_pOwner->m_hWnd;
        result = next(message, wParam, lParam);
        if (message != WM_NCDESTROY && ::IsWindow(owner)) // with its last message the owner may delete itself
            AfterMessage(message, wParam, lParam, result);
        return result;
    }

    // --- Look
    static BOOL AreDialogsThemed(); // the library's own: by the system's record, and always where the theme is dark
    void FollowTheme();             // what they call for that look, also when the theme turns dark later
    void SetThemedLook(BOOL themed, BOOL themedCaption = FALSE, const CList<int, int>* excludedIds = nullptr);
    CWnd* CreateThemedControl(int kind, UINT kindBit);
    static BOOL IsControlKindThemed(UINT kindBit);
    void ExcludeClass(LPCTSTR runtimeClass) { m_arExcludedClasses.push_back(runtimeClass); }
    BOOL SetBands(int left, int top, int right, int bottom); // on glass
    BOOL HasBands() const { return m_rectBands != CRect(0, 0, 0, 0); }
    void DrawBands(CDC* dc);
    void OnCompositionChanged();
    void EnableBackstageMode();
    BOOL IsWhiteBackground() const;
    void SetWhiteBackground(BOOL white) { m_bWhiteBackground = white; }
    HBRUSH OnCtlColor(CDC* dc, CWnd* window, UINT ctlColor); // null: as usual
    void SetBackgroundImage(const CZynImageStrip& image, int location);
    BOOL HasBackgroundImage() const { return m_BackgroundImage.GetCount() > 0; }
    void DrawBackgroundImage(CDC* dc, CRect rect);
    BOOL EraseChildBackground(CDC* dc, CWnd* child);
    void DrawGroupBoxes(CDC* dc);
    void DrawSizeGrip(CDC* dc);
    void RedrawTransparentControls(BOOL onlyTranslated = FALSE);
    CFont* GetDerivedFont(int kind, const CString& face); // the owner's font in another size or weight
    void DeleteFonts();
    void OnSettingChange() { DeleteFonts(); }
    void SetEditVerticalAlignment(int alignment);
    void ConfigureGestures(BOOL pan);
    void BroadcastUnderlineChange(WPARAM wParam, LPARAM lParam);

    // --- Translation
    void EnableTranslation(BOOL enable = TRUE, const CList<int, int>* excludedIds = nullptr);
    void TranslateCaption();
    static BOOL IsLibraryTemplate(LPCTSTR templateName); // such dialogs speak the user's language in any program
    void TranslateLibraryTexts(LPCTSTR templateName);    // while only the template's texts are there
    void TranslateControls();                            // labels and buttons, once and for all
    void OnUILanguageChanged();

    // --- Tips beside controls. The text's first line is the tip, the rest its description.
    void SetControlInfoTip(CWnd* controlWnd, LPCTSTR chars, int placement = CZynInfoTip::Top, BOOL redraw = FALSE,
                           int image = CZynInfoTip::CustomImage, BOOL clickable = FALSE,
                           CPoint offsetPoint = CPoint(0, 0));
    void SetControlInfoTip(UINT id, const CZynInfoTip& tip) { m_mapPendingTips[id] = tip; } // before it exists
    void RemoveAllInfoTips();
    void UpdateToolTips();
    void UpdateInfoTipToolRect();
    CRect GetInfoTipRect(const CZynInfoTip& tip) const;
    void DrawInfoTipMarkers(CDC* dc);
    HWND HitTestInfoTip(CPoint point, CString* text = nullptr, CString* description = nullptr,
                        BOOL* clickable = nullptr) const;
    BOOL ClickInfoTip(CPoint point);
    BOOL OnSetCursor() const;
    BOOL OnToolTipText(NMHDR* nmhdr);
    BOOL RepositionInfoTips(BOOL invalidate);
    void FollowHiddenControls(); // with their signs

    // --- Caption and frame
    BOOL IsOwnerDrawnFrame() const;
    BOOL GetLookOption() const;
    BOOL GetFrameOption() const;
    BOOL HasMenu() const;
    int GetCaptionHeight() const;
    CRect GetCaptionRect() const; // from the window's corner
    void UpdateCaption(BOOL redraw, BOOL rebuild);
    BOOL AddCaptionButton(UINT command, HICON icon, UINT stringId = 0);
    void RemoveCustomCaptionButtons() { m_Buttons.RemoveCustom(); }
    const CZynCaptionButtonRow& GetCaptionButtons() const { return m_Buttons; }
    BOOL DrawThemedFrame();
    BOOL OnNcCalcSize(RECT* rect);
    UINT OnNcHitTest(CPoint screenPoint);
    BOOL ProcessNcClick(CPoint screenPoint, BOOL up);
    void OnNcActivate(BOOL active);
    void OnActivate(UINT state, HWND wndOther);
    void SetFrameActiveState(BOOL active);
    void OnWindowPosChanged(const WINDOWPOS* pos);
    void OnSized(); // for the owner's WM_SIZE
    void OnGetMinMaxInfo(MINMAXINFO* info);
    BOOL DrawNcArea(CRect rect, int kind);
    LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);

    // --- Life of the owner's window
    int OnCreate(); // -1: it can't live
    void FinishInit();
    void OnContinueModal();
    void OnDestroy();
    void OnChangeVisualManager();
    void OnDpiChanged(UINT dpi);
    void EnableDragClientArea(BOOL enable = TRUE) { m_bDragByClient = enable; }
    BOOL IsDragByClient() const { return m_bDragByClient; }

    // --- Layout
    void EnableControlsLayout(BOOL enable = TRUE, CRuntimeClass* layoutClass = nullptr, BOOL sizeGrip = TRUE,
                              BOOL resourceLayout = TRUE);
    CZynControlsLayout* GetControlsLayout() const { return m_pLayout.get(); }
    BOOL HasResourceLayout() const { return m_bResourceLayout; }
    void InitControlsLayout();
    void SetMinWindowSize(); // the user can't make it smaller than it is now
    BOOL LoadDynamicLayout(LPCTSTR docTemplate);
    void UpdateSizeGrip();
    CSize GetDesignClientSize() const;
    CSize GetFocusScrollOffset();

    // --- Place between two runs
    BOOL LoadPlacement(LPCTSTR profile = nullptr);
    BOOL SavePlacement(LPCTSTR profile = nullptr);
    BOOL SetPlacement(const WINDOWPLACEMENT* placement);
    BOOL BuildPlacementKey(LPCTSTR profile, CString& key) const;

    // --- Input and menus
    BOOL PreTranslateMessage(MSG* msg); // TRUE: it ends here
    BOOL OnCommand(WPARAM wParam, LPARAM lParam);
    void SetActiveMenu(CZynPopupMenu* menu);
    static CZynPopupMenu* GetActiveMenu();
    BOOL OwnsActiveMenu() const;
    BOOL ProcessMouseClick(CPoint screenPoint, UINT message);
    BOOL ProcessMouseMove(CPoint screenPoint);
    BOOL ScrollsOver(HWND window) const;
    BOOL ProcessMnemonic(UINT key);
    BOOL ProcessEditKey(UINT key);
    BOOL ProcessBackstageKey(const MSG& msg);

    // --- The owner sets these
    BOOL m_bNoShadow = FALSE;
    BOOL m_bDrawGroupBoxes = TRUE;
    BOOL m_bSwitchCaptionStyle = FALSE; // the frame drawn by the theme may give up WS_CAPTION
    BOOL m_bResizableFrame = TRUE;
    BOOL m_bEraseChildBackgrounds = FALSE;
    BOOL m_bRedrawNeeded = FALSE;  // buttons and statics keep a picture of what is under them
    BOOL m_bSavePlacement = FALSE; // the window comes back to its place
    CString m_strPlacementKey;     // empty: by the owner's template or class
    HBRUSH m_hbrBackground = nullptr;
    CSize m_sizeImageOffset = CSize(0, 0);
    BOOL m_bCaptionToolTips = TRUE;
    BOOL m_bInLayout = FALSE;

    BOOL IsThemedLook() const { return m_bThemedLook; }
    BOOL IsThemedCaption() const { return m_bThemedCaption; }
    BOOL IsTranslated() const { return m_bTranslation; }
    BOOL IsBackstageMode() const { return m_bBackstageMode; }
    int GetBackgroundImageLocation() const { return m_pLayout ? 1 : m_nImageLocation; }
    const CRect& GetBands() const { return m_rectBands; }
    CZynFrameShadow* GetFrameShadow() const { return m_pShadow.get(); }

private:
    struct MenuState;

    BOOL BeforeMessage(UINT message, WPARAM& wParam, LPARAM& lParam, LRESULT& result);
    void AfterMessage(UINT message, WPARAM wParam, LPARAM lParam, LRESULT& result);
    CZynDialogHost* GetHost() const;
    BOOL IsSheet() const;
    BOOL IsChild() const { return (m_pOwner->GetStyle() & WS_CHILD) != 0; }
    BOOL IsExcluded(HWND wndControl) const;
    void SubclassControl(HWND wndControl);
    void ApplyListStyles(CWnd* control);
    void LoadInfoTipImages();
    void UpdateShadow();
    void ApplyFrameStyle();
    void ApplyRegion(CSize size);
    void MakeResizable(CSize clientSize);
    void ForEachChild(const std::function<void(HWND)>& action) const;
    static LRESULT CALLBACK MouseHookProc(int code, WPARAM wParam, LPARAM lParam);

    CWnd* m_pOwner;
    BOOL m_bThemedLook = FALSE;
    BOOL m_bThemedCaption = FALSE;
    BOOL m_bFollowsTheme = FALSE;
    BOOL m_bTranslation = FALSE;
    std::vector<CWnd*> m_arThemedControls; // owned while the window lives
    std::vector<int> m_arExcludedIds;
    std::vector<CString> m_arExcludedClasses;
    std::vector<int> m_arUntranslatedIds;
    CRect m_rectBands = CRect(0, 0, 0, 0); // the width on each side
    BOOL m_bTransparentStatics = TRUE;
    BOOL m_bBackstageMode = FALSE;
    BOOL m_bWhiteBackground = FALSE;
    CZynImageStrip m_BackgroundImage;
    int m_nImageLocation = 0;
    int m_nEditAlignment = -1;
    std::array<CFont, 10> m_arFonts;

    CZynCaptionButtonRow m_Buttons;
    CRect m_rectCaption = CRect(0, 0, 0, 0);
    BOOL m_bWasZoomed = FALSE;
    BOOL m_bInRegionUpdate = FALSE;
    BOOL m_bHasRegion = FALSE;
    std::unique_ptr<CZynFrameShadow> m_pShadow;
    CZynTitleBarAccessibleObject* m_pAccessible = nullptr; // counted

    CToolTipCtrl* m_pInfoToolTip = nullptr;
    std::map<UINT, CZynInfoTip> m_mapPendingTips;
    std::map<HWND, CZynInfoTip> m_mapInfoTips;
    HWND m_hWndHotTip = nullptr;
    CZynImageStrip m_InfoTipImages;

    std::unique_ptr<CZynControlsLayout> m_pLayout;
    BOOL m_bSizeGrip = FALSE;
    BOOL m_bResourceLayout = FALSE;
    CRect m_rectSizeGrip = CRect(0, 0, 0, 0);
    CSize m_sizeDesignWindow = CSize(0, 0); // the least size that the user can give it
    CSize m_sizeDesignClient = CSize(0, 0);
    CZynDialogBaseUnits m_units;

    BOOL m_bPlacementRestored = FALSE;
    BOOL m_bDragByClient = FALSE;
    BOOL m_bShownOnce = FALSE;
    HWND m_hWndFocused = nullptr;
};
