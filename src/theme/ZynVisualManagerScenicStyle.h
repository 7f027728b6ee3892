#pragma once
// The Scenic look in the colours and pictures of a style that the program brings along: a resource of type STYLE_XML,
// in the form of the 2007 styles, and the images that it names. What a style leaves out is drawn plainly.

#include "theme/ZynVisualManager2010.h"

class CZynVisualManagerScenicStyle : public CZynVisualManager2010
{
    DECLARE_DYNCREATE(CZynVisualManagerScenicStyle)

public:
    explicit CZynVisualManagerScenicStyle(BOOL temporary = FALSE);

    static CString GetStyleResourceID() { return u"SCENIC_IDX_ZYL_STYLE"; }
    // From now on the theme of that number wears the style; null looks for it among the program's own resources.
    // FALSE: it isn't there, and the theme stays as it was.
    static BOOL UseStyle(HINSTANCE module = nullptr);
    static void DropStyle();

    int GetStyleNumber() const override { return 2007; }
    void SetupColors() override;

    // The frame, its caption and the scroll bars are the system's.
    BOOL DrawsFrameNcArea() override { return FALSE; }
    BOOL IsWindowSkinned(CWnd*) override { return FALSE; }
    BOOL DrawsOwnScrollBars() override { return FALSE; }
    void DrawRibbonCaption(CDC* dc, CZynRibbonBar* bar, CRect rect) override;
    void DrawRibbonCaptionButton(CDC* dc, CZynRibbonCaptionButton* button) override;
    COLORREF GetRibbonCaptionTextColor(CZynRibbonBar* bar, BOOL active) override;
    void DrawRibbonBarOverlay(CDC*, CZynRibbonBar*, CRect) override {}
    void DrawDropTriangle(CDC* dc, CRect rect, BOOL disabled, BOOL horizontal) override;

    void DrawBarBackground(CDC* dc, CZynBaseControlBar* bar, CRect client, CRect clip, BOOL nonClient = FALSE) override;
    void DrawMenuImageFrame(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawButtonBorder(CDC* dc, CZynToolbarButton* button, CRect rect, int state) override;
    void DrawTabAreaBackground(CDC* dc, CRect rect, CZynBaseTabWnd* tabs) override;
    void DrawTab(CDC* dc, CRect tab, int index, BOOL active, CZynBaseTabWnd* tabs) override;
};
