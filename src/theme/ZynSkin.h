#pragma once
// One picture of a style. A style names some two hundred, of which a program shows a part, so each is loaded when it is
// first drawn.

#include <functional>

#include "theme/ZynRendererCache.h"

class CZynSkin
{
public:
    // Scaled: follows the resolution. Others keep the widths of their corners. Readable: not mirrored with its window.
    enum Options { Plain = 0, FlipVert = 1, Turned = 2, Scaled = 4, Readable = 8 };

    void Assign(const CZynRendererSpec& spec, HINSTANCE module, int options = Plain);
    void Clear();
    // The picture in other colours from now on; without a change as it is.
    using Change = std::function<void(CZynImageStrip&)>;
    void ChangeColors(const Change& change);

    BOOL HasImage() { return !GetRenderer().IsEmpty(); }
    CZynControlRenderer& GetRenderer();
    int GetStateCount();
    CSize GetSize(); // of one state, at the resolution that is drawn for
    const CRect& GetSides() { return GetRenderer().m_Params.rectSides; }
    const CRect& GetCorners() { return GetRenderer().m_Params.rectCorners; }

    // States that the picture doesn't have look like the first.
    void Draw(CDC* dc, CRect rect, int state = 0, BYTE alpha = 255);
    void DrawFrame(CDC* dc, CRect rect, int state = 0, BYTE alpha = 255);
    void DrawCached(CDC* dc, CRect rect, int state = 0); // for what is often drawn in the same height
    // Without corners: a glyph or mark in its own size, which shrinks where there is too little room.
    void DrawCentered(CDC* dc, CRect rect, int state = 0, BYTE alpha = 255);
    void DrawAligned(CDC* dc, CRect rect, int horzAlign, int vertAlign, int state = 0, BYTE alpha = 255);
    void Fill(CDC* dc, CRect rect, int state = 0, BYTE alpha = 255); // the inside alone, stretched

private:
    BOOL Prepare(CDC* dc); // FALSE: there is nothing to draw
    UINT ToState(int state) { return state > 0 && state < GetStateCount() ? UINT(state) : 0; }

    CZynRendererSpec m_spec;
    HINSTANCE m_hModule = nullptr;
    int m_nOptions = Plain;
    bool m_bPending = false;
    Change m_change; // when the picture is loaded
    CZynControlRenderer m_renderer;
    CZynRendererCache m_cache;
};
