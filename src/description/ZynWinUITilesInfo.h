#pragma once
// Tiles with their groups and buttons. This is also how the arrangement that the user has made is kept.

#include "description/ZynVisualElementInfo.h"

class CZynWinUIBaseInfo
{
public:
    virtual ~CZynWinUIBaseInfo() = default;
    virtual void Fields(TagFields& fields);

    CString m_strName;
    CString m_strToolTip;
    CString m_strDescription;
    BOOL m_bVisible = TRUE;
    CZynColor m_textColor;
    CString m_strClassName; // empty: the kind's own class
    CString m_strViewClassName;
    UINT m_nViewId = 0;
    CString m_strViewText;
    CString m_strCustomProps; // markup that only the element understands
};

class CZynWinUITilesCaptionButtonInfo : public CZynWinUIBaseInfo
{
public:
    void Fields(TagFields& fields) override;

    UINT m_nCommandId = 0;
    CString m_strText;
    CZynImageInfo m_image;
};

class CZynWinUITilesGroupCaptionInfo : public CZynWinUIBaseInfo
{
public:
    void Fields(TagFields& fields) override;

    int m_nGroup = -1;
    BOOL m_bClickable = FALSE;
    CZynBrush m_brFill;
    CZynBrush m_brOutline;
};

class CZynWinUITileInfo : public CZynWinUIBaseInfo
{
public:
    void Fields(TagFields& fields) override;

    CString m_strHeader;
    CString m_strText;
    int m_nBadgeGlyph = -1;
    int m_nBadgeNumber = -1;
    int m_nCustomBadge = -1;
    int m_nGroup = 0;
    int m_nImportance = 0;
    int m_nKind = 0;
    double m_dblBorderWidth = 2;
    CZynImageInfo m_image;
    BOOL m_bStretchImage = FALSE;
    CZynBrush m_brFill;
    CZynColor m_borderColor;
};

class CZynWinUITilesInfo : public CZynVisualElementInfo
{
public:
    CZynWinUITilesInfo();
    void Fields(TagFields& fields) override;
    static CZynSize GetDefaultSquareSize();

    BOOL m_bHorizontal = TRUE;
    BOOL m_bRounded = FALSE;
    double m_dblRadius = 20; // of rounded ones
    double m_dblHorzMargin = 10;
    double m_dblVertMargin = 10;
    CZynSize m_szSquare;
    CString m_strCaption;
    double m_dblCaptionHeight = 0;
    CZynBrush m_brFill{CZynColor(RGB(70, 130, 180))};
    CZynColor m_captionColor{1, 1, 1};
    BOOL m_bDragDrop = FALSE;
    CZynImageInfo m_customBadges;
    std::vector<std::unique_ptr<CZynWinUITilesCaptionButtonInfo>> m_buttons;
    std::vector<std::unique_ptr<CZynWinUITilesGroupCaptionInfo>> m_groupCaptions;
    std::vector<std::unique_ptr<CZynWinUITileInfo>> m_tiles;

    // Not written: a text read later leaves the button as the tiles have it.
    BOOL m_bBackButton = FALSE;
    CRuntimeClass* m_pBackButtonClass = nullptr;
};
