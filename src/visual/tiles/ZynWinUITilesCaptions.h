#pragma once
// The captions of groups of tiles, and the buttons beside the caption of all.

#include "visual/tiles/ZynWinUIBaseObject.h"

class CZynWinUITilesGroupCaption : public CZynWinUIBaseObject
{
    DECLARE_DYNCREATE(CZynWinUITilesGroupCaption)

public:
    explicit CZynWinUITilesGroupCaption(int group = 0) : m_nGroup(group) {}

    int GetGroup() const { return m_nGroup; }
    const CZynRect& GetGroupRect() const { return m_rectGroup; } // round its tiles
    void OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look) override;
    int GetAccRole() const override;

    BOOL m_bClickable = FALSE;
    CZynBrush m_brBack; // of the group; empty: none, like the border
    CZynBrush m_brBorder;

private:
    friend class CZynWinUITiles;

    int m_nGroup;
    CZynRect m_rectGroup;
};

class CZynWinUITilesCaptionButton : public CZynWinUIBaseObject
{
    DECLARE_DYNCREATE(CZynWinUITilesCaptionButton)

public:
    void SetImage(const CZynImage& image) { m_image = image; }
    void SetDescription(LPCTSTR description) { m_strDescription = description; }

    virtual CZynSize GetSize(CZynGraphicsManager* manager);
    virtual BOOL IsRightAligned() const { return TRUE; }
    void OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look) override;
    CString GetAccDescription() override;

    int m_nId = 0;
    CZynImage m_image;
    CString m_strDescription; // a second, smaller line

private:
    double m_nameHeight = 0;
    double m_textHeight = 0;
};

// Back: from the view of an element to the tiles.
class CZynWinUITilesNavigationButton : public CZynWinUITilesCaptionButton
{
    DECLARE_DYNCREATE(CZynWinUITilesNavigationButton)

public:
    CZynSize GetSize(CZynGraphicsManager* manager) override;
    BOOL IsRightAligned() const override { return FALSE; }
    void OnDraw(CZynWinUITiles* tiles, CZynGraphicsManager* manager, DWORD look) override;
};
