#pragma once
// Push button, check box, radio button, command link and "more" toggle in one window, drawn by the theme, with images
// for each state.

#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"

class CZynButton : public CButton
{
    DECLARE_DYNCREATE(CZynButton)

public:
    enum BorderStyle { Border3D, BorderFlat, BorderSemiFlat, BorderNone };
    enum TextAlign { AlignLeft, AlignRight, AlignCenter };

    CZynButton();
    ~CZynButton() override;

    // --- For all buttons
    static inline BOOL s_bDisableThemeForAll = FALSE;
    static inline BOOL s_bNoCheckBoxFontScaling = FALSE;
    static inline BOOL s_bTopAlignOverflowImage = TRUE;
    static inline BOOL s_bLeftAlignOverflowImage = FALSE;
    static inline BOOL s_bTrackMouseLeaveOnly = FALSE; // hot tracking doesn't capture the mouse
    static inline BOOL s_bCompactCommandLinks = FALSE;
    static BOOL HasVisualStylesManifest();

    // --- Images. Each call replaces the images of its set; the caller's icons and bitmaps are copied.
    void SetImage(HICON normal, BOOL autoDestroy = TRUE, HICON hot = nullptr, BOOL checked = FALSE,
                  HICON disabled = nullptr, BOOL alpha = TRUE, HICON pressed = nullptr);
    void SetImage(HBITMAP normal, BOOL autoDestroy = TRUE, HBITMAP hot = nullptr, BOOL mapColors = TRUE,
                  BOOL checked = FALSE, HBITMAP disabled = nullptr, HBITMAP pressed = nullptr);
    void SetImage(UINT normalId, UINT hotId, BOOL checked, UINT disabledId, UINT pressedId);
    void SetImage(UINT normalId, UINT hotId = 0, UINT disabledId = 0, UINT pressedId = 0);
    static constexpr int ThemedGlyph = -1; // the theme chooses the variant, also while the button is disabled
    void SetStdImage(int glyph, int variant = 0, int glyphDisabled = -1, int variantDisabled = -1, int variantHot = -1,
                     int variantPressed = -1); // of CZynGlyphImages
    void SetStandardIcon(int kind, BOOL large = FALSE);
    void EnableImageAutoScale();
    virtual CSize GetImageSize();
    virtual void CleanUp(); // drops all images

    // --- Texts
    void SetShowText(BOOL show = TRUE, BOOL redraw = TRUE);
    void SetNote(LPCTSTR newNote);
    void SetTooltip(LPCTSTR text, LPCTSTR description = nullptr, BOOL showImage = FALSE);

    void SetMouseCursor(HCURSOR newCursor);
    void SetMouseCursorHand();
    // While it is held down, the button sends its command again and again; the delay shrinks by the step.
    void SetAutoRepeatMode(int delay = 500, int step = 0);
    // Greys the button for some seconds; the format shows those that are left.
    void DisableTemporarily(int seconds, LPCTSTR format = nullptr, BOOL countdownAfterText = TRUE,
                            BOOL hideWhileDisabled = FALSE);
    BOOL EnableWindow(BOOL enable = TRUE);

    virtual CSize SizeToContent(BOOL calcOnly = FALSE);
    int GetContentHeight();

    // --- State
    virtual BOOL IsDefaultButton(BOOL considerFocus = FALSE);
    virtual void SetDefaultButton(BOOL on = TRUE);
    virtual BOOL IsPushButton() const { return !isCheckBox && !isRadio; }
    virtual BOOL IsCompactCommandLink() const { return s_bCompactCommandLinks; }
    BOOL IsChecked() const { return checkState != BST_UNCHECKED; }
    BOOL IsPressed() const { return pushed && hot; }
    BOOL IsThemed() const { return useTheme && !s_bDisableThemeForAll; }
    virtual BOOL GetExtraOption() { return FALSE; }

    // --- Drawing, step by step; classes derived from this one replace single steps
    void DrawItem(LPDRAWITEMSTRUCT draw) override;
    virtual void OnDraw(CDC* dc, CRect rect, UINT state); // state: ODS_ bits
    virtual void OnDrawParentBackground(CDC* dc, CRect rect);
    virtual void OnFillBackground(CDC* dc, CRect rect);
    virtual void OnDrawBorder(CDC* dc, CRect& rect, UINT state);
    virtual void OnDrawFocusRect(CDC* dc, CRect rect);
    virtual void OnDrawContent(CDC* dc, CRect rect, UINT state);
    virtual void OnDrawText(CDC* dc, CRect rect, const CString& text, UINT format, UINT state);
    virtual void OnDrawImage(CDC* dc, CRect rect, UINT state);
    virtual void OnDrawBadge(CDC* dc, CRect rect, int number, COLORREF color);
    virtual HFONT SelectFont(CDC* dc); // gives the one before
    virtual void OnFontChanged() {}
    virtual int GetHorizontalMargin();
    virtual int GetVerticalMargin();
    virtual BOOL IsImageOverflowTopAligned() const { return s_bTopAlignOverflowImage; }
    virtual BOOL IsImageOverflowLeftAligned() const { return s_bLeftAlignOverflowImage; }
    virtual CSize GetTooltipImageSize();
    virtual void OnDrawTooltipImage(CDC* dc, CRect rect);

    // --- Look
    int borderStyle = Border3D;
    int textAlign = AlignCenter;
    BOOL imageOnRight = FALSE;
    BOOL imageOnTop = FALSE;
    BOOL transparent = FALSE; // the parent shows through
    BOOL drawFocus = TRUE;
    BOOL highlightChecked = TRUE;
    BOOL greyDisabled = TRUE;
    BOOL noThemedTracking = FALSE; // no hot state, and what is pressed moves
    BOOL useTheme;
    BOOL onGlass = FALSE;
    BOOL backstageMode = FALSE;
    BOOL noThemedIcons = FALSE;
    BOOL expandoLook = FALSE; // a check box that opens and closes something
    BOOL noRoundedCorners = FALSE;
    BOOL imageEffect;
    BOOL translate = FALSE;
    BOOL adaptImages = FALSE;       // pictures from resources follow dark themes
    BOOL adaptImagesReload = FALSE; // also when the theme changes
    BOOL shield = FALSE;            // of a command link
    BOOL fullTextTooltip = FALSE;   // a tip with the whole text where it is cut off
    BOOL showMnemonics;
    CSize pressedOffset = CSize(2, 2);
    COLORREF textColor = NoColor;
    COLORREF textColorHot = NoColor;
    COLORREF faceColor = NoColor;
    BOOL tintFace = TRUE; // the face colour tints what the theme draws
    int badgeNumber = 0;
    COLORREF badgeColor = UnsetColor;

    // --- Behaviour
    BOOL commandOnDown = FALSE;
    BOOL dblClickIsClick = TRUE;
    BOOL keepTooltipOnRelease = FALSE;

    // --- What goes on; to be read
    BOOL pushed = FALSE; // the left button went down here, and the mouse is over it
    BOOL armed = FALSE;  // the left button went down here
    BOOL hot = FALSE;    // the mouse is over it
    int checkState = BST_UNCHECKED;
    BOOL indeterminate = FALSE;
    BOOL isCheckBox = FALSE;
    BOOL isThreeState = FALSE;
    BOOL isRadio = FALSE;
    BOOL isCommandLink = FALSE;
    BOOL isAuto = FALSE;
    BOOL isDefault = FALSE;
    BOOL textOnLeft = FALSE;
    BOOL showText = TRUE;
    CString note; // the second text of a command link
    int contentBottom = -1;
    COLORREF currentTextColor = NoColor; // while painting

    BOOL PreTranslateMessage(MSG* msg) override;

protected:
    struct Images {
        CZynImageStrip normal, hot, disabled, pressed;
    };

    void PreSubclassWindow() override;
    BOOL PreCreateWindow(CREATESTRUCT& cs) override;
    virtual BOOL DecodeButtonStyle(DWORD style);
    virtual void ReleaseMouseCapture();
    virtual BOOL CanResetStateOnLeave() { return TRUE; }
    void SendClick();
    COLORREF GetContentColor(UINT state); // of its text, as the theme has it on this face

    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnDestroy();
    afx_msg void OnPaint();
    afx_msg BOOL OnEraseBkgnd(CDC* dc) { return TRUE; }
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnLButtonDown(UINT flags, CPoint point);
    afx_msg void OnLButtonUp(UINT flags, CPoint point);
    afx_msg void OnLButtonDblClk(UINT flags, CPoint point);
    afx_msg void OnMouseMove(UINT flags, CPoint point);
    afx_msg void OnMouseLeave();
    afx_msg void OnCancelMode();
    afx_msg BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnSetFocus(CWnd* oldWnd);
    afx_msg void OnKillFocus(CWnd* newWnd);
    afx_msg UINT OnGetDlgCode();
    afx_msg void OnEnable(BOOL enable);
    afx_msg void OnSysColorChange();
    afx_msg LRESULT OnSetFont(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetFont(WPARAM, LPARAM) { return LRESULT(font); }
    afx_msg LRESULT OnGetCheck(WPARAM, LPARAM);
    afx_msg LRESULT OnSetCheck(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnSetImage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetImage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetNote(WPARAM, LPARAM lParam);
    afx_msg LRESULT OnGetNote(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetNoteLength(WPARAM, LPARAM) { return isCommandLink ? note.GetLength() : 0; }
    afx_msg LRESULT OnSetShield(WPARAM, LPARAM lParam);
    afx_msg LRESULT OnDpiChangedAfterParent(WPARAM, LPARAM);
    afx_msg LRESULT OnUpdateTooltips(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnSetVisualManagerMode(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnSetGlass(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnSetBackstageMode(WPARAM, LPARAM);
    afx_msg LRESULT OnChangeUnderline(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnChangeVisualManager(WPARAM, LPARAM);
    afx_msg LRESULT OnRoundedCornersAllowed(WPARAM, LPARAM) { return !noRoundedCorners; }
    afx_msg LRESULT OnEnableTranslation(WPARAM wParam, LPARAM);
    afx_msg LRESULT OnGetTooltipImageSize(WPARAM, LPARAM lParam);
    afx_msg LRESULT OnDrawTooltipImageMessage(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnGetTraits(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

    HFONT font = nullptr; // whoever set it keeps it
    CToolTipCtrl* tooltip = nullptr;
    CString tooltipText;
    CString tooltipDescription;
    BOOL tooltipShowsImage = FALSE;
    HCURSOR cursor = nullptr;
    Images m_images[2]; // unchecked and checked

private:
    BOOL PaintsItself() const; // without the system's owner drawing
    BOOL IsHotTracked() const;
    CString GetCaption();
    UINT GetDrawState();

    void FinishImages(Images& images);
    void ClearImages(Images& images);
    BOOL LoadImages(Images& images, const UINT* ids);
    void UpdateCommandLinkGlyph();
    void UpdateStandardIcon();

    CRect DrawCheckOrRadio(CDC* dc, CRect rect);
    void TintThemedFace(CDC* dc, CRect rect, BOOL active);
    CSize GetCheckSize();
    CRect PlaceImage(CRect area, CRect& text, BOOL hasText);
    CRect GetCheckTextRect(CDC* dc, CRect rect);

    void StartTracking();
    void ToggleCheck();
    void SetChecked(int state, BOOL isIndeterminate);
    void UncheckGroup();
    BOOL MoveInGroup(BOOL previous);
    void RedrawDefaultButton();
    void StopAutoRepeat();
    void StartTemporaryDisabling();
    void EndTemporaryDisabling(BOOL enable);
    void UpdateTooltip(BOOL text);

    BOOL m_bPendingClick = FALSE; // a command is due when the button goes up
    BOOL m_bCaptured = FALSE;
    BOOL m_bMouseInside = FALSE;
    BOOL m_bUserCommandLinkImage = FALSE;
    BOOL m_bNoCommandLinkGlyph = FALSE;
    BOOL m_bAutoScaleImage = FALSE;
    CSize m_sizeImage = CSize(0, 0);
    BOOL m_bFullTextTooltipPending = FALSE;
    int m_nGlyph = -1, m_nGlyphDisabled = -1;
    int m_nVariant = 0, m_nVariantDisabled = 0, m_nVariantHot = -1, m_nVariantPressed = -1;
    int m_nStandardIcon = 0;
    BOOL m_bStandardIconLarge = FALSE;
    COLORREF m_clrThemeText = NoColor;
    BOOL m_bMeasuring = FALSE;

    int m_nRepeatDelay = 0, m_nRepeatCount = 0, m_nRepeatStep = 0;
    int m_nDisabledSeconds = 0;
    BOOL m_bHideWhileDisabled = FALSE;
    BOOL m_bCountdownAfterText = TRUE;
    CString m_strCountdown;
    BOOL m_bRefocus = FALSE;
};
