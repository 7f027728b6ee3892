#pragma once
#include "ribbon/ZynRibbonBar.h"

// A ribbon that is nothing but the caption of a frame: quick access toolbar, title, search and document tabs.
class CZynRibbonFrameCaptionBar : public CZynRibbonBar
{
    DECLARE_DYNCREATE(CZynRibbonFrameCaptionBar)

public:
    // Gives a frame without a ribbon such a caption, which goes with it, or the system's own back. The class must be
    // derived from this one. Null: the frame has none. A menu that the frame has then is removed; one that LoadFrame
    // has made a menu bar of stays.
    static CZynRibbonFrameCaptionBar* EnableFrameCaptionBar(CFrameWnd* frame, BOOL enable = TRUE,
                                                            CRuntimeClass* barClass = nullptr);

    BOOL IsFrameIconShown() const override { return TRUE; }
    BOOL IsFrameCaptionBar() const override { return TRUE; }
    void HideKeyTipsAndToolTip() override;

protected:
    void PostNcDestroy() override;

private:
    BOOL m_bOfFrame = FALSE; // nobody else owns it
    DWORD m_nFrameStyle = 0; // of the caption that it stands for
};
