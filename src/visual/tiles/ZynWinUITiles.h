#pragma once
// Tiles in groups: side by side, scrolled from left to right, or one below the other. Above them a caption with
// buttons. A click on a tile opens its view over the tiles, and a button leads back; without a view the window's owner
// hears of it: ZYLM_ON_CLICK_WINUI_UI_TILE, _GROUP_CAPTION, _CAPTION_BUTTON (the object's id, the element),
// _NAV_BACK_BUTTON.

#include <limits>
#include <memory>

#include "visual/ZynBaseVisualObject.h"
#include "visual/ZynVisualScrollBar.h"
#include "visual/tiles/ZynWinUITile.h"
#include "visual/tiles/ZynWinUITilesCaptions.h"

class CZynWinUITilesInfo;

class CZynWinUITiles : public CZynBaseVisualObject
{
    DECLARE_DYNCREATE(CZynWinUITiles)

public:
    enum Format {
        CaptionFormat,
        GroupFormat,
        ButtonFormat,
        HeaderFormat,
        NameFormat,
        BadgeFormat,
        BodyFormat,
        Formats
    };

    explicit CZynWinUITiles(CZynVisualContainer* container = nullptr);
    ~CZynWinUITiles() override;

    // --- Elements: the object's from now on

    void AddTile(CZynWinUITile* tile, int group = 0);
    void RemoveAll();
    int GetTileCount() const { return int(m_shown.size()); }
    CZynWinUITile* GetTile(int index) const; // in the order in which they are shown; LoadState makes them anew
    // Without a name the group has no caption, and null comes back. Empty colours are those of the tiles.
    CZynWinUITilesGroupCaption* SetGroupCaption(int group, LPCTSTR name, const CZynColor& textColor = {},
                                                BOOL clickable = FALSE, const CZynBrush& back = {},
                                                const CZynBrush& border = {});
    virtual CZynWinUITilesGroupCaption* CreateGroupCaption(int group);
    CZynWinUITilesGroupCaption* FindGroupCaption(int group) const;
    void AddCaptionButton(CZynWinUITilesCaptionButton* button);
    void EnableNavigationBackButton(BOOL enable, CRuntimeClass* buttonClass = nullptr);
    CZynWinUITilesCaptionButton* GetBackButton() const; // null: there is none

    // --- Looks. Lengths are for 96 DPI.

    void SetCaption(LPCTSTR caption, int extraHeight = 0);
    void SetHorizontal(BOOL horizontal);
    void SetRoundedCorners(BOOL enable, double radius = 20);
    void SetHorzMargin(double margin);
    void SetVertMargin(double margin);
    void SetSquareSize(const CZynSize& size);
    void SetBackgroundBrush(const CZynBrush& brush, BOOL redraw = FALSE);
    void SetCaptionTextColor(const CZynColor& color, BOOL redraw = FALSE);
    void SetCustomBadgeGlyphs(const CZynImage& strip);
    void EnableDragDrop(BOOL enable) { m_bDragEnabled = enable; } // the user arranges the tiles

    BOOL IsHorizontal() const { return m_bHorizontal; }
    BOOL IsDragDropEnabled() const { return m_bDragEnabled; }
    BOOL HasLargeTiles() const { return m_bHorizontal && !m_bSingleRow; }
    BOOL HasVisualManagerColors() const { return m_bVisualManagerColors; }
    double Scale(double length) const { return ScaleDoubleByDpi(this, length) * GetScale(); }
    CZynSize Scale(const CZynSize& size) const { return {Scale(size.cx), Scale(size.cy)}; }
    CZynSize GetMargins() const;    // in pixels
    CZynSize GetSquareSize() const; // of a tile's cell, in pixels
    CZynTextFormat& GetTextFormat(int format) { return m_formats[format]; }
    CZynSize GetImageSize(CZynGraphicsManager* manager, const CZynImage& image) const;
    const CZynImage& GetBadgeGlyphs(BOOL custom) const { return custom ? m_customBadgeGlyphs : m_badgeGlyphs; }

    const CZynBrush& GetTileBrush(DWORD look) const;
    CZynColor GetTileBorderColor(DWORD look) const;
    const CZynColor& GetTileFocusColor() const { return m_focusColor; }
    const CZynColor& GetTileTextColor() const { return m_tileTextColor; }
    const CZynColor& GetCaptionTextColor() const { return m_brCaptionText.GetColor(); }
    CZynRoundedRect GetShape(const CZynRect& rect) const;
    static void FillShape(CZynGraphicsManager* manager, const CZynRoundedRect& shape, const CZynBrush& brush);
    static void DrawShape(CZynGraphicsManager* manager, const CZynRoundedRect& shape, const CZynBrush& brush,
                          double width);
    double GetFocusMargin() const { return Scale(4); } // how far it may reach beyond an element
    void DrawFocus(CZynGraphicsManager* manager, CZynRect rect);

    static inline BOOL m_bLightCaptionFonts = TRUE; // both for tiles that are made from then on
    static inline BOOL m_bLargeHeaderFont = TRUE;

    BOOL m_bScaleImages = FALSE; // to the window's resolution
    BOOL m_bKeepTextBesideImage = FALSE;
    CZynSize m_szContentInset{-1, -1}; // of all tiles, instead of their own

    // --- What the user does

    CZynWinUIBaseObject* HitTestElement(const CZynPoint& point);
    CZynWinUIBaseObject* GetFocusedElement() const { return m_pCurrent; }
    void SetFocusedElement(CZynWinUIBaseObject* element);
    void EnsureVisible(const CZynWinUIBaseObject* element, BOOL atStart = FALSE);
    BOOL IsFullyVisible(const CZynWinUIBaseObject* element) const;
    void RedrawElement(const CZynWinUIBaseObject* element);
    void OnLayoutChanged();
    void OnChangeGroup(CZynWinUITile* tile, BOOL redraw);

    virtual BOOL OnClickElement(CZynWinUIBaseObject* element); // it may be gone afterwards
    virtual void OnClickTile(CZynWinUITile* tile);
    virtual void OnClickGroupCaption(CZynWinUITilesGroupCaption* caption);
    virtual void OnClickCaptionButton(CZynWinUITilesCaptionButton* button);

    // The view of an element covers the tiles until DestroyPopupWnd.
    virtual CWnd* ShowPopupWnd(CZynWinUIBaseObject* element);
    virtual void DestroyPopupWnd();
    CWnd* GetPopupWnd() const { return ::IsWindow(m_hView) ? m_pView : nullptr; }
    CRect GetViewRect();
    // Creates the window of a view that is no visual control, as a child of the tiles' window.
    virtual BOOL CreateCustomView(CWnd* view, CZynWinUIBaseObject* element) { return FALSE; }

    // How the user has arranged the tiles, and what they showed: loading makes all elements anew, and pointers to the
    // old ones are gone. FALSE: nothing was read or written.
    virtual BOOL LoadState(LPCTSTR path = nullptr, int id = -1, int extra = -1);
    virtual BOOL SaveState(LPCTSTR path = nullptr, int id = -1, int extra = -1);

    // --- As an object

    void CopyFrom(const CZynBaseVisualObject& other) override;
    void OnDraw(CZynGraphicsManager* manager, const CZynRect& clip, DWORD passes) override;
    void SetDirty(BOOL dirty, BOOL redraw = FALSE) override;
    void OnAfterSetRect(const CZynRect& previous) override;
    CWnd* SetOwnerWnd(CWnd* window, BOOL redraw = FALSE) override;
    void StopAnimation() override;
    void SetScaleRatio(const CZynSize& previous) override;
    void OnChangeDPI(UINT dpi) override;
    void OnChangeVisualManager() override;
    void EnableVisualManagerColors(BOOL enable, BOOL recursive = TRUE) override;

    BOOL OnMouseDown(int button, const CZynPoint& point) override;
    void OnMouseUp(int button, const CZynPoint& point) override;
    void OnMouseMove(const CZynPoint& point) override;
    void OnCancelMode() override;
    void OnMouseLeave() override;
    BOOL IsTracking() const override { return m_pPressed || m_scrollBar.IsPressed(); }
    BOOL OnMouseWheel(const CZynPoint& point, short delta) override;
    BOOL OnSetCursor(const CZynPoint& point) override;
    BOOL GetToolTip(const CZynPoint& point, CString& text, CString& description) override;
    BOOL GetGestureConfig(CZynGestureConfig& config) override;
    BOOL OnGesturePan(const CZynPoint& from, const CZynPoint& to, CZynSize& overshoot) override;
    BOOL OnKeyboardDown(UINT key, UINT repeat, UINT flags) override;
    BOOL HasFocusedChild() const override { return m_pCurrent != nullptr; }
    void IsScrollPoint(int timerId, const CZynPoint& point) override;
    void OnScroll(CZynVisualScrollBar* bar, double delta) override;

    // The scroll bar is child 1, an open view child 2; the shown elements follow.
    LONG GetAccChildCount() override;
    HRESULT get_accChild(VARIANT child, IDispatch** answer) override;
    BOOL SetAccData(CWnd* parent, CZynAccessibilityData& data) override;
    BOOL OnSetAccData(LONG child) override;
    HRESULT accSelect(LONG flags, VARIANT child) override;
    HRESULT accLocation(LONG* left, LONG* top, LONG* width, LONG* height, VARIANT child) override;
    HRESULT accHitTest(LONG x, LONG y, VARIANT* child) override;
    HRESULT accDoDefaultAction(VARIANT child) override;

protected:
    virtual void DrawGroupBackground(CZynGraphicsManager* manager, const CZynRect& rect,
                                     const CZynWinUITilesGroupCaption& caption);
    virtual void DrawCaption(CZynGraphicsManager* manager, const CZynRect& rect, const CString& caption);
    virtual void DrawElement(CZynGraphicsManager* manager, CZynWinUIBaseObject& element);
    virtual double GetCaptionHeight(CZynGraphicsManager* manager);
    virtual CZynSize GetGroupCaptionSize(CZynGraphicsManager* manager, int group);
    virtual void NotifyAccFocus(const CZynWinUIBaseObject* element);

private:
    friend class CZynVisualContainerXMLCollector;

    using Shown = std::vector<CZynWinUITile*>;

    void Build(CZynWinUITilesInfo& info); // in place of what is there
    void InsertInDisplayOrder(CZynWinUITile* tile);
    void InsertBackButton(CRuntimeClass* buttonClass);
    void RemoveBackButton();
    void Forget(const CZynWinUIBaseObject* element); // it is about to go
    CString GetShownCaption() const;
    void UpdateDialogCode();
    void ResetTextFormats();

    void UpdateLayout();
    void RecalcLayout(CZynGraphicsManager* manager);
    void PlaceCaptionRow(CZynGraphicsManager* manager);
    void PlaceTiles(CZynGraphicsManager* manager);
    void PlaceGroup(CZynGraphicsManager* manager, const Shown& tiles);
    void PlaceInColumns(const Shown& tiles, const CZynPoint& start);
    void PlaceInRows(const Shown& tiles, const CZynPoint& start);
    void PlaceTile(CZynWinUITile* tile, const CZynRect& cell);
    void PlaceScrollBar();
    void PlaceView();
    void ListShownElements();
    void MoveElements(double distance);

    double Along(const CZynPoint& point) const { return m_bHorizontal ? point.x : point.y; }
    void SetHot(CZynWinUIBaseObject* element);
    BOOL IsDragging() const { return m_pDragged != nullptr; }
    CZynRect GetDragRect() const;
    void StartDrag(CZynWinUITile* tile, const CZynPoint& point);
    void DragTo(const CZynPoint& point);
    void EndDrag(BOOL drop);
    void Drop(CZynWinUITile* tile, const CZynPoint& place);

    CZynWinUIBaseObject* FindByKey(UINT key) const;
    CZynWinUIBaseObject* FindBeside(UINT key) const;
    CZynWinUIBaseObject* FindByTab(BOOL forward) const;
    CZynWinUITile* FindFirstTile(int group = -1) const; // -1: of any
    BOOL IsShown(const CZynWinUIBaseObject* element) const;
    DWORD GetLook(const CZynWinUIBaseObject* element) const;

    void DeleteView();
    void Notify(UINT message, LPARAM lParam);
    CZynWinUIBaseObject* GetElementByChildId(LONG child) const;
    LONG GetChildId(const CZynWinUIBaseObject* element) const;
    LONG GetFirstElementId() const { return GetPopupWnd() ? 3 : 2; }

    std::vector<std::unique_ptr<CZynWinUITile>> m_tiles; // in the order of adding
    Shown m_shown;                                       // by group, then as the user has put them
    std::vector<std::unique_ptr<CZynWinUITilesGroupCaption>> m_groupCaptions;
    std::vector<std::unique_ptr<CZynWinUITilesCaptionButton>> m_buttons; // Back is the first
    std::vector<CZynWinUIBaseObject*> m_elements;                        // all that are seen, for screen readers

    CZynWinUIBaseObject* m_pHot = nullptr;
    CZynWinUIBaseObject* m_pPressed = nullptr;
    CZynWinUIBaseObject* m_pCurrent = nullptr; // has the keyboard
    CZynWinUITile* m_pDragged = nullptr;
    CZynPoint m_ptDrag; // its corner
    CZynPoint m_ptGrab; // the mouse, from there
    BOOL m_bDragMoved = FALSE;
    BOOL m_bDragEnabled = FALSE;

    CZynWinUIBaseObject* m_pViewElement = nullptr;
    BOOL m_bViewWasCurrent = FALSE;
    CWnd* m_pView = nullptr;
    HWND m_hView = nullptr;

    CString m_strCaption;
    int m_nCaptionExtraHeight = 0;
    BOOL m_bBackButton = FALSE; // without a view too

    BOOL m_bHorizontal = TRUE;
    BOOL m_bSingleRow = FALSE; // the window is too low for more
    BOOL m_bLayoutDirty = TRUE;
    BOOL m_bRounded = FALSE;
    double m_dblRadius = 20;
    double m_dblThemeRadius = 0;
    CZynSize m_szMargins{10, 10};
    CZynSize m_szSquare;
    CZynRect m_rectCaption;
    CZynRect m_rectCaptionText;
    CZynRect m_rectContent;
    static constexpr double NoExtent = std::numeric_limits<double>::lowest();
    double m_extent = NoExtent; // how far the tiles reach
    double m_position = 0;      // scrolled to; kept while a view covers the tiles
    CZynVisualScrollBar m_scrollBar;

    BOOL m_bVisualManagerColors = FALSE;
    CZynTextFormat m_formats[Formats];
    CZynBrush m_brFrame;
    CZynBrush m_brFocus;
    CZynStrokeStyle m_strokeFocus;
    CZynBrush m_brCaptionText;
    CZynBrush m_brTile, m_brHotTile, m_brPressedTile;
    CZynColor m_borderColor, m_hotBorderColor, m_pressedBorderColor, m_focusColor;
    CZynColor m_tileTextColor{1, 1, 1};
    CZynImage m_badgeGlyphs;
    CZynImage m_customBadgeGlyphs;

public:
    // The frame of the tiles' window.
    virtual BOOL DrawCaptionButton(CZynGraphicsManager* manager, const CZynRect& rect);
};
