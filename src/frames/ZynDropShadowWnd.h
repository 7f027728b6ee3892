#pragma once
// The soft shadow that a popup window throws on what lies below it: a layered window behind its owner.

#include "drawing/ZynShadowRenderer.h"

class CZynDropShadowWnd : public CMiniFrameWnd
{
public:
    explicit CZynDropShadowWnd(CWnd* owner) : m_pOwner(owner) {}

    using CMiniFrameWnd::Create;
    virtual BOOL Create(); // once the owner has its window; FALSE where the screen shows no shadows
    void Reposition();     // whenever the owner has moved or changed its size
    void SetAlpha(BYTE alpha);
    static constexpr BYTE MenuAlpha = 100; // as soft as the shadows of menus
    // The shape of an owner that is no rectangle.
    void SetOwnerRegion(const POINT* points, int count, BOOL inner);

    CWnd* m_pOwner;
    int m_nDepth = 5;         // how far it falls, down and to the side
    int m_nShadowSize = 5;    // how wide its edge is
    CSize m_sizeCorner{5, 5}; // of the owner's round corners
    CRect m_rectMargins{0, 0, 0, 0};

protected:
    void PostNcDestroy() override {} // a member of its owner
    afx_msg void OnPaint();
    afx_msg void OnSize(UINT type, int cx, int cy);
    DECLARE_MESSAGE_MAP()

private:
    void Render();

    CZynShadowRenderer m_Renderer;
    BOOL m_bRTL = FALSE;
    BYTE m_nAlpha = 0;
    CRgn m_rgnOwner;
};
