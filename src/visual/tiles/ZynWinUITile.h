#pragma once
// A tile: a name at its foot, a header and a text above it, a picture, and a number or a sign in its corner.

#include "core/ZynAnimationController.h"
#include "visual/tiles/ZynWinUIBaseObject.h"

class CZynWinUITile : public CZynWinUIBaseObject, private CZynAnimationController
{
    DECLARE_DYNCREATE(CZynWinUITile)

public:
    enum Kind { Normal, Wide, Large }; // large ones are as wide as wide ones, and as high where there is room
    enum ImageAlign { ImageTop, ImageBottom, ImageCenter };
    enum BadgeGlyph {
        GlyphActivity,
        GlyphAlert,
        GlyphAvailable,
        GlyphAway,
        GlyphBusy,
        GlyphMessage,
        GlyphPaused,
        GlyphPlaying,
        GlyphUnavailable,
        GlyphError,
        GlyphCount
    };

    CZynWinUITile() = default;
    // Empty colours are those of the tiles.
    explicit CZynWinUITile(LPCTSTR name, int kind = Normal, const CZynColor& textColor = {}, const CZynBrush& fill = {},
                           const CZynColor& border = {});

    void SetKind(int kind) { m_nKind = kind; }
    void SetHeader(LPCTSTR header) { m_strHeader = header; }
    void SetText(LPCTSTR text) { m_strText = text; }
    void SetImage(const CZynImage& image, BOOL animate = FALSE, int milliseconds = 500, BOOL stretch = FALSE);
    // Each of these takes the place of the others; -1: none.
    void SetBadgeNumber(int number);
    void SetBadgeGlyph(int glyph);
    void SetCustomBadgeGlyph(int glyph); // in the tiles' own strip
    void SetGroup(int group, BOOL redraw = FALSE);
    void SetFillBrush(const CZynBrush& brush); // darker under the mouse and pressed, where these have no own
    void SetHotBrush(const CZynBrush& brush) { m_brHot = brush; }
    void SetPressedBrush(const CZynBrush& brush) { m_brPressed = brush; }
    void SetBorderColor(const CZynColor& color);

    int GetKind() const { return m_nKind; }
    BOOL IsImageStretched() const { return m_bStretchImage; }
    int GetGroup() const { return m_nGroup; }
    int GetBadgeNumber() const { return m_nBadgeNumber; }
    int GetBadgeGlyph() const { return m_nBadgeGlyph; }
    int GetCustomBadgeGlyph() const { return m_nCustomBadgeGlyph; }
    const CZynImage& GetImage() const { return m_image; }
    const CZynBrush& GetFillBrush() const { return m_brFill; }
    const CZynColor& GetBorderColor() const { return m_borderColor; }
    CZynSize GetSize() const; // of its cell, with the gap to the next one
    CZynSize GetContentInset() const;

    void OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look) override;
    BOOL IsWide() const override { return m_nKind != Normal; }
    BOOL IsLarge() const override { return m_nKind == Large; }
    CString GetAccName() override;
    CString GetAccValue() override;
    CString GetAccDescription() override;

    virtual void DrawName(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush);
    virtual CZynSize GetNameSize(CZynGraphicsManager* manager);
    virtual void DrawBadge(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush);
    virtual CZynSize GetBadgeSize(CZynGraphicsManager* manager);
    virtual void DrawHeader(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush);
    virtual CZynSize GetHeaderSize(CZynGraphicsManager* manager);
    virtual void DrawText(CZynGraphicsManager* manager, const CZynRect& rect, const CZynBrush& brush);
    virtual void DrawImage(CZynGraphicsManager* manager, const CZynRect& rect);
    virtual CZynSize GetImageSize(CZynGraphicsManager* manager);
    // TRUE: the picture covers the tile.
    virtual BOOL DrawContent(CZynGraphicsManager* manager, double borderWidth, const CZynRoundedRect& shape);

    CString m_strHeader;
    CString m_strText;
    CZynSize m_szContentInset{15, 5}; // at 96 DPI, like the border's width
    double m_dblBorderWidth = 2;
    int m_nImageAlign = ImageCenter;
    int m_nImportance = 0; // orders the tiles of a group

private:
    friend class CZynWinUITiles;

    struct Places {
        CZynRect content, name, header, text, badge;
    };
    BOOL PlaceImage(CZynGraphicsManager* manager, Places& places, CZynRect& image);
    const CZynBrush& GetBrush(DWORD look);
    void OnAnimationValueChanged(double oldValue, double newValue) override;

    int m_nKind = Normal;
    int m_nGroup = 0;
    int m_nBadgeNumber = -1;
    int m_nBadgeGlyph = -1;
    int m_nCustomBadgeGlyph = -1;
    CZynImage m_image;
    BOOL m_bStretchImage = FALSE;
    double m_dblImageOpacity = 1;
    CZynBrush m_brFill, m_brHot, m_brPressed;
    CZynBrush m_brDarker[2]; // made of the fill, where the hot and the pressed one are empty
    CZynColor m_borderColor;
    CZynColor m_focusColor;
};
