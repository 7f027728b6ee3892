/*
 * Loads one picture of a style late and draws it in its states. Assign only notes where the
 * picture comes from; the first call that needs it goes through GetRenderer, which loads it, turns
 * or mirrors it and applies a pending colour change. The drawing methods rely on Prepare, which
 * triggers that load and lets the renderer follow the target's layout, so it has to run before
 * m_renderer is used directly. DrawCached also keeps stretched copies, one for each height.
 */
#include "theme/ZynSkin.h"

#include <algorithm>

#include "core/ZynCommonTools.h"
#include "core/ZynResourceScope.h"
#include "core/ZynValueScope.h"
#include "drawing/BitmapRecord.h"

void CZynSkin::Assign(const CZynRendererSpec& spec, HINSTANCE module, int options)
{
    Clear();
    m_spec = spec;
    m_hModule = module;
    m_nOptions = options;
    m_bPending = true;
}

void CZynSkin::Clear()
{
    m_cache.Clear();
    m_renderer.CleanUp();
    m_spec.Reset();
    m_bPending = false;
    m_change = nullptr;
}

void CZynSkin::ChangeColors(const Change& change)
{
    if (!m_bPending && m_renderer.IsEmpty())
        return; // the style has no such picture
    // A copy, since Assign takes the spec by reference and its Clear would reset m_spec before it
    // is read.
    const CZynRendererSpec spec = m_spec;
    Assign(spec, m_hModule, m_nOptions);
    // Set after Assign, whose Clear drops the previous change.
    m_change = change;
}

CZynControlRenderer& CZynSkin::GetRenderer()
{
    if (!m_bPending)
        return m_renderer;
    // Cleared before loading, so a picture that turns out empty isn't loaded again at each draw.
    m_bPending = false;
    const CZynResourceScope libraryResources;
    AFX_MODULE_STATE* state = AfxGetModuleState();
    CZynValueScope<HINSTANCE> module(state->m_hCurrentResourceHandle,
                                     m_hModule ? m_hModule : state->m_hCurrentResourceHandle);
    m_renderer.Create(m_spec, (m_nOptions & FlipVert) != 0);
    m_renderer.m_Images.m_bSVGDrawOption1 = FALSE; // fills take the shape of their places
    if (m_nOptions & Readable && m_renderer.m_bMirror)
        m_renderer.Mirror();
    if (m_nOptions & Turned) { // its parts are told as they are cut from the picture that isn't mirrored
        const BOOL isMirrored = m_renderer.m_bMirror;
        if (isMirrored)
            m_renderer.Mirror();
        m_renderer.Rotate();
        if (isMirrored)
            m_renderer.Mirror();
    }
    if (m_change)
        m_change(m_renderer.m_Images);
    return m_renderer;
}

int CZynSkin::GetStateCount()
{
    const CZynControlRenderer& renderer = GetRenderer();
    const int images = renderer.m_Images.GetCount(), height = renderer.m_Params.rectImage.Height();
    // A strip that counts as one image may hold several states one below the other: a bitmap 96
    // high with states 24 high gives 4.
    if (images != 1 || height < 1)
        return images;
    return DescribeBitmap(renderer.m_Images.m_hbmImageWell).bmHeight / height;
}

CSize CZynSkin::GetSize()
{
    const CSize size = GetRenderer().m_Params.rectImage.Size();
    if (!(m_nOptions & Scaled))
        return size;
    return CSize(CZynCommonTools::ScalePointByDpi(size.cx, size.cy, &CWnd::wndTop));
}

BOOL CZynSkin::Prepare(CDC* dc)
{
    if (!HasImage())
        return FALSE;
    if (!(m_nOptions & Readable))
        m_renderer.FollowLayout(*dc);
    return TRUE;
}

void CZynSkin::Draw(CDC* dc, CRect rect, int state, BYTE alpha)
{
    if (Prepare(dc))
        m_renderer.Draw(dc, rect, ToState(state), alpha);
}

void CZynSkin::DrawFrame(CDC* dc, CRect rect, int state, BYTE alpha)
{
    if (Prepare(dc))
        m_renderer.DrawFrame(dc, rect, ToState(state), alpha);
}

void CZynSkin::DrawCached(CDC* dc, CRect rect, int state)
{
    if (!Prepare(dc))
        return;
    // The stretched copies serve only while the renderer's mirroring agrees with the strips'
    // global direction; otherwise the picture is drawn directly.
    if (m_renderer.m_bMirror != CZynImageStrip::IsRTL())
        return m_renderer.Draw(dc, rect, ToState(state));
    const CRect &image = m_renderer.m_Params.rectImage, &interior = m_renderer.m_Params.rectInter;
    // The key holds the skin's own width, not that of the place, so one copy serves places of any
    // width: DrawStretched fills the middle.
    int index = m_cache.Find(CSize(image.Width(), rect.Height()));
    if (index < 0)
        index = m_cache.AddForHeight(rect.Height(), m_renderer);
    CZynRendererCacheItem* item = m_cache.GetItem(index);
    if (item && item->m_Images.GetCount() > 0)
        item->DrawStretched(dc, rect, interior.left, image.Width() - interior.right, int(ToState(state)));
    else
        m_renderer.Draw(dc, rect, ToState(state));
}

void CZynSkin::DrawCentered(CDC* dc, CRect rect, int state, BYTE alpha)
{
    DrawAligned(dc, rect, CZynImageStrip::AlignCenter, CZynImageStrip::AlignCenter, state, alpha);
}

void CZynSkin::DrawAligned(CDC* dc, CRect rect, int horzAlign, int vertAlign, int state, BYTE alpha)
{
    using enum CZynImageStrip::Align;
    if (!Prepare(dc) || rect.IsRectEmpty())
        return;
    CSize size = GetSize();
    // Shrinks but never enlarges, and keeps the proportions: 16x16 in a place of 8x12 gives 0.5,
    // thus 8x8. A stretched direction sets no limit.
    const double ratio = std::min({1.0, horzAlign == AlignStretch ? 1.0 : double(rect.Width()) / size.cx,
                                   vertAlign == AlignStretch ? 1.0 : double(rect.Height()) / size.cy});
    size = CSize(std::max(1, int(size.cx * ratio)), std::max(1, int(size.cy * ratio)));
    // From 10 to 30 with length 8, centring gives 16 to 24 and the far end 22 to 30; a stretched
    // direction keeps the whole place.
    const auto place = [](LONG& start, LONG& end, LONG length, int align) {
        if (align == AlignStretch)
            return;
        start += align == AlignNear ? 0 : align == AlignFar ? end - start - length : (end - start - length) / 2;
        end = start + length;
    };
    place(rect.left, rect.right, size.cx, horzAlign);
    place(rect.top, rect.bottom, size.cy, vertAlign);
    m_renderer.FillInteriorEx(dc, rect, AlignStretch, AlignStretch, ToState(state), alpha);
}

void CZynSkin::Fill(CDC* dc, CRect rect, int state, BYTE alpha)
{
    if (Prepare(dc))
        m_renderer.FillInterior(dc, rect, ToState(state), alpha);
}
