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
};

class CZynDialogSupport
{
public:
    explicit CZynDialogSupport(CWnd* pOwner);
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
    static void SetControlClass(ControlKind kind, CRuntimeClass* pClass); // null: the library's

    // The owner's messages pass through here: `next` is what it does with them itself.
    template <class Next>
    LRESULT Handle(UINT message, WPARAM wParam, LPARAM lParam, Next&& next)
    {
        LRESULT result = 0;
        if (BeforeMessage(message, wParam, lParam, result))
            return result;
        const HWND owner = m_pOwner->m_hWnd;
        result = next(message, wParam, lParam);
        if (::IsWindow(owner))
            AfterMessage(message, wParam, lParam, result);
        return result;
    }

    // --- Look
    void SetThemedLook(BOOL bThemed, BOOL bThemedCaption = FALSE, const CList<int, int>* pExcludedIds = nullptr);
    CWnd* CreateThemedControl(int nKind, UINT nKindBit);
    static BOOL IsControlKindThemed(UINT nKindBit);
    void ExcludeClass(LPCTSTR lpszClass) { m_arExcludedClasses.push_back(lpszClass); }
    BOOL SetBands(int nLeft, int nTop, int nRight, int nBottom); // on glass
    BOOL HasBands() const { return m_rectBands != CRect(0, 0, 0, 0); }
    void DrawBands(CDC* pDC);
    void OnCompositionChanged();
    void EnableBackstageMode();
    BOOL IsWhiteBackground() const;
    void SetWhiteBackground(BOOL bWhite) { m_bWhiteBackground = bWhite; }
    HBRUSH OnCtlColor(CDC* pDC, CWnd* pWnd, UINT nCtlColor); // null: as usual
    void SetBackgroundImage(const CZynImageStrip& image, int nLocation);
    BOOL HasBackgroundImage() const { return m_BackgroundImage.GetCount() > 0; }
    void DrawBackgroundImage(CDC* pDC, CRect rect);
    BOOL EraseChildBackground(CDC* pDC, CWnd* pChild);
    void DrawGroupBoxes(CDC* pDC);
    void DrawSizeGrip(CDC* pDC);
    void RedrawTransparentControls(BOOL bOnlyTranslated = FALSE);
    CFont* GetDerivedFont(int nKind, const CString& strFace); // the owner's font in another size or weight
    void DeleteFonts();
    void OnSettingChange() { DeleteFonts(); }
    void SetEditVerticalAlignment(int nAlignment);
    void ConfigureGestures(BOOL bPan);
    void BroadcastUnderlineChange(WPARAM wParam, LPARAM lParam);

    // --- Translation
    void EnableTranslation(BOOL bEnable = TRUE, const CList<int, int>* pExcludedIds = nullptr);
    void TranslateCaption();
    void OnUILanguageChanged();

    // --- Tips beside controls. The text's first line is the tip, the rest its description.
    void SetControlInfoTip(CWnd* pControl, LPCTSTR lpszText, int nPlacement = CZynInfoTip::Top, BOOL bRedraw = FALSE,
                           int nImage = CZynInfoTip::CustomImage, BOOL bClickable = FALSE,
                           CPoint ptOffset = CPoint(0, 0));
    void SetControlInfoTip(UINT nId, const CZynInfoTip& tip) { m_mapPendingTips[nId] = tip; } // before it exists
    void RemoveAllInfoTips();
    void UpdateToolTips();
    void UpdateInfoTipToolRect();
    CRect GetInfoTipRect(const CZynInfoTip& tip) const;
    void DrawInfoTipMarkers(CDC* pDC);
    HWND HitTestInfoTip(CPoint point, CString* pText = nullptr, CString* pDescription = nullptr,
                        BOOL* pClickable = nullptr) const;
    BOOL ClickInfoTip(CPoint point);
    BOOL OnSetCursor() const;
    BOOL OnToolTipText(NMHDR* pNMHDR);
    BOOL RepositionInfoTips(BOOL bInvalidate);

    // --- Caption and frame
    BOOL IsOwnerDrawnFrame() const;
    BOOL GetLookOption() const;
    BOOL GetFrameOption() const;
    BOOL HasMenu() const;
    int GetCaptionHeight() const;
    CRect GetCaptionRect() const; // from the window's corner
    void UpdateCaption(BOOL bRedraw, BOOL bRebuild);
    BOOL AddCaptionButton(UINT nCommand, HICON hIcon, UINT nStringId = 0);
    void RemoveCustomCaptionButtons() { m_Buttons.RemoveCustom(); }
    const CZynCaptionButtonRow& GetCaptionButtons() const { return m_Buttons; }
    BOOL DrawThemedFrame();
    BOOL OnNcCalcSize(RECT* pRect);
    UINT OnNcHitTest(CPoint ptScreen);
    BOOL ProcessNcClick(CPoint ptScreen, BOOL bUp);
    void OnNcActivate(BOOL bActive);
    void OnActivate(UINT nState, HWND hWndOther);
    void SetFrameActiveState(BOOL bActive);
    void OnWindowPosChanged(const WINDOWPOS* pPos);
    void OnGetMinMaxInfo(MINMAXINFO* pInfo);
    BOOL DrawNcArea(CRect rect, int nKind);
    LRESULT OnGetObject(WPARAM wParam, LPARAM lParam);

    // --- Life of the owner's window
    int OnCreate(); // -1: it can't live
    void FinishInit();
    void OnContinueModal();
    void OnDestroy();
    void OnChangeVisualManager();
    void OnDpiChanged(UINT nDpi);
    void EnableDragClientArea(BOOL bEnable = TRUE) { m_bDragByClient = bEnable; }
    BOOL IsDragByClient() const { return m_bDragByClient; }

    // --- Layout
    void EnableControlsLayout(BOOL bEnable = TRUE, CRuntimeClass* pLayoutClass = nullptr, BOOL bSizeGrip = TRUE,
                              BOOL bResourceLayout = TRUE);
    CZynControlsLayout* GetControlsLayout() const { return m_pLayout.get(); }
    BOOL HasResourceLayout() const { return m_bResourceLayout; }
    void InitControlsLayout();
    void SetMinWindowSize(); // the user can't make it smaller than it is now
    BOOL LoadDynamicLayout(LPCTSTR lpszTemplate);
    void UpdateSizeGrip();
    CSize GetDesignClientSize() const;
    CSize GetFocusScrollOffset();

    // --- Place between two runs
    BOOL LoadPlacement(LPCTSTR lpszProfile = nullptr);
    BOOL SavePlacement(LPCTSTR lpszProfile = nullptr);
    BOOL SetPlacement(const WINDOWPLACEMENT* pPlacement);
    BOOL BuildPlacementKey(LPCTSTR lpszProfile, CString& strKey) const;

    // --- Input and menus
    BOOL PreTranslateMessage(MSG* pMsg); // TRUE: it ends here
    BOOL OnCommand(WPARAM wParam, LPARAM lParam);
    void SetActiveMenu(CZynPopupMenu* pMenu);
    static CZynPopupMenu* GetActiveMenu();
    BOOL ProcessMouseClick(CPoint ptScreen, UINT message);
    BOOL ProcessMouseMove(CPoint ptScreen);
    BOOL ProcessMnemonic(UINT nKey);
    BOOL ProcessEditKey(UINT nKey);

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
    BOOL IsExcluded(HWND hWndControl) const;
    void SubclassControl(HWND hWndControl);
    void ApplyListStyles(CWnd* pControl);
    void LoadInfoTipImages();
    void UpdateShadow();
    void ApplyFrameStyle();
    void ApplyRegion(CSize size);
    void MakeResizable(CSize sizeClient);
    void ForEachChild(const std::function<void(HWND)>& action) const;
    static LRESULT CALLBACK MouseHookProc(int nCode, WPARAM wParam, LPARAM lParam);

    CWnd* m_pOwner;
    BOOL m_bThemedLook = FALSE;
    BOOL m_bThemedCaption = FALSE;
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
