#pragma once
// A progress bar that the theme draws. New positions slide in, and a light runs over what is done. While it isn't known
// how long something takes, a block, five dots or a band move.

#include <array>
#include <memory>

#include "drawing/NoColor.h"
#include "drawing/ZynImageStrip.h"
#include "platform/platform.h"

class CZynProgressCtrl : public CProgressCtrl
{
    DECLARE_DYNCREATE(CZynProgressCtrl)

public:
    enum MarqueeLook { MarqueeBlock, MarqueeDots, MarqueeBand };

    CZynProgressCtrl();
    ~CZynProgressCtrl() override;

    virtual COLORREF GetParentBackgroundColor();
    virtual void OnMarqueeDotStep() {}
    virtual void OnDraw(CDC* dc);

    int SetState(int state); // PBST_NORMAL, PBST_ERROR, PBST_PAUSED
    int GetState() const;

    BOOL onGlass = FALSE;
    BOOL useTheme;
    int marqueeLook = MarqueeBlock;
    COLORREF marqueeColor = NoColor; // of dots and band
    COLORREF marqueeColor2 = NoColor;
    BOOL thinInFlatThemes = FALSE;
    BOOL animatePosition = TRUE;
    BOOL shine = TRUE;

protected:
    afx_msg BOOL OnEraseBkgnd(CDC* dc);
    afx_msg void OnPaint();
    afx_msg void OnNcPaint();
    afx_msg void OnNcCalcSize(BOOL calcValidRects, NCCALCSIZE_PARAMS* lpncsp) {}
    afx_msg void OnTimer(UINT_PTR idEvent);
    afx_msg void OnSize(UINT type, int cx, int cy);
    afx_msg void OnDestroy();
    afx_msg LRESULT OnPrintClient(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetPos(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetMarquee(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlAero(WPARAM wParam, LPARAM lParam);
    afx_msg LRESULT OnSetControlVisualManagerMode(WPARAM wParam, LPARAM lParam);
    DECLARE_MESSAGE_MAP()

private:
    class Dot;
    friend class Dot;

    BOOL IsVertical() const { return (GetStyle() & PBS_VERTICAL) != 0; }
    BOOL IsMarquee() const { return (GetStyle() & PBS_MARQUEE) != 0; }
    BOOL PaintsItself() const;
    CRect GetBarRect();
    CRect GetChunk(int position);
    void DrawDots(CDC* dc, const CRect& bar);
    void DrawBand(CDC* dc, const CRect& bar);
    void DrawShine(CDC* dc, const CRect& chunk);
    void StartSlide(int position);
    void StartShine(int position);
    void StartDots();
    void StopDots();

    BOOL marqueeRunning = FALSE;
    int marqueePos = 0; // of block and band, in percent
    int marqueeSpeed = 0;
    std::array<std::unique_ptr<Dot>, 5> m_dots;
    // The end of what is done, on its way to a new position
    int edgeCurrent = 0, edgeTarget = 0, edgeStep = 0;
    BOOL sliding = FALSE;
    int shinePos = 0, shineStart = 0, shineEnd = 0, shineStep = 0, shineSweeps = 0;
    BOOL shineSuppressed = TRUE;
    CZynImageStrip shineImage;
    BOOL shineVertical = FALSE;
};
