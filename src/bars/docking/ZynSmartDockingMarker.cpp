/*
 * Draws the docking markers as layered windows whose pictures carry their own transparency. A side
 * marker owns its window; the five central markers have none and are painted together into the
 * window of their group, at rectangles laid out when the group is created. InitImages chooses the
 * pictures for both kinds, from the application's parameters or from a theme table. A change of
 * highlight or of the enabled sides paints the picture anew through SetPicture, and IsPtIn answers
 * whether a marker is hit.
 */
#include "bars/docking/ZynSmartDockingMarker.h"

#include <algorithm>

#include "bars/docking/ZynSmartDockingManager.h"
#include "core/ZynCommonTools.h"
#include "core/ZynSystemInfo.h"
#include "drawing/ZynGdiPainter.h"
#include "resources/bars/Ids.h"
#include "theme/ZynVisualManager.h"

IMPLEMENT_DYNCREATE(CZynSmartDockingMarker, CObject)
IMPLEMENT_DYNCREATE(CZynSDCentralGroup, CObject)

namespace
{

using Manager = CZynSmartDockingManager;

constexpr int EdgeDistance = 16; // of side markers from the frame's edge
constexpr BYTE CalmAlpha = 192;

// Pictures come in the order left, right, top, bottom, tab, by which InitImages indexes them; size
// and inset are scaled by DPI later.
struct MarkerTheme {
    UINT images[5];
    UINT ground; // 0: none
    int size;    // of the group
    int inset;   // of its outer markers
    bool dark;
};

const MarkerTheme& GetThemeData(int theme)
{
    static constexpr MarkerTheme themes[] = {
        {{IDR_DOCK1_LEFT, IDR_DOCK1_RIGHT, IDR_DOCK1_TOP, IDR_DOCK1_BOTTOM, IDR_DOCK1_TAB}, 0, 88, 0, false},
        {{IDR_DOCK2_LEFT, IDR_DOCK2_RIGHT, IDR_DOCK2_TOP, IDR_DOCK2_BOTTOM, IDR_DOCK2_TAB},
         IDR_DOCK2_GROUP,
         110,
         7,
         false},
        {{IDR_DOCK3_LEFT, IDR_DOCK3_RIGHT, IDR_DOCK3_TOP, IDR_DOCK3_BOTTOM, IDR_DOCK3_TAB},
         IDR_DOCK3_GROUP,
         114,
         8,
         false},
        {{IDR_DOCK4_LEFT, IDR_DOCK4_RIGHT, IDR_DOCK4_TOP, IDR_DOCK4_BOTTOM, IDR_DOCK4_TAB},
         IDR_DOCK4_GROUP,
         114,
         8,
         false},
        {{IDR_DOCK4_LEFT, IDR_DOCK4_RIGHT, IDR_DOCK4_TOP, IDR_DOCK4_BOTTOM, IDR_DOCK4_TAB},
         IDR_DOCK4_GROUP,
         114,
         8,
         true},
        {{IDR_DOCK6_LEFT, IDR_DOCK6_RIGHT, IDR_DOCK6_TOP, IDR_DOCK6_BOTTOM, IDR_DOCK6_TAB},
         IDR_DOCK6_GROUP,
         114,
         8,
         true},
    };
    // Any number finds a theme: 0 gives the first and 9 the sixth.
    return themes[std::clamp(theme, 1, 6) - 1];
}

constexpr UINT HotImages[] = {IDR_DOCKHOT_LEFT, IDR_DOCKHOT_RIGHT, IDR_DOCKHOT_TOP, IDR_DOCKHOT_BOTTOM,
                              IDR_DOCKHOT_TAB};

// Both values count as unset: CZynSmartDockingParams starts the marker pictures at 0 and the
// group's ground at -1.
BOOL IsSet(UINT image)
{
    return image != 0 && image != UINT(-1);
}

void LoadImage(CZynImageStrip& strip, UINT id, const CZynSmartDockingParams& params, bool dark)
{
    strip.Clear();
    strip.EnableAutoScale(FALSE); // it is drawn in its scaled size
    strip.EnableRTLMirror(FALSE); // the sides are the screen's
    if (!strip.Load(id))
        return;
    strip.SetSingleImage();
    strip.ConvertTo32Bits(params.m_clrTransparent);
    if (dark)
        strip.InvertLightness();
}

CSize ScaledSize(CZynImageStrip& strip, const CWnd* window)
{
    const CSize size = strip.GetImageSize();
    return CSize(CZynCommonTools::ScaleByDpi(size.cx, window), CZynCommonTools::ScaleByDpi(size.cy, window));
}

// The ground of markers that have no picture behind them.
HBITMAP CreateDiamond(CSize size, int inset, COLORREF face, COLORREF border)
{
    void* bits = nullptr;
    const HBITMAP bitmap = CZynGdiPainter::CreateDIB32(size, &bits);
    auto* pixel = static_cast<DWORD*>(bits);
    // The distance below adds the horizontal and the vertical way from the centre, which makes a
    // diamond. The radius is at least 1 even if the inset is larger than half the size.
    const double radius = std::max(std::min(size.cx, size.cy) / 2. - inset, 1.);
    for (int y = 0; pixel && y < size.cy; ++y) {
        for (int x = 0; x < size.cx; ++x) {
            // At size 100 and inset 5 the radius is 45: in row 49, x = 4 gives 46 and stays
            // transparent, x = 5 gives 45 and is border, x = 7 gives 43 and is face.
            const double distance = std::abs(x + .5 - size.cx / 2.) + std::abs(y + .5 - size.cy / 2.);
            // A COLORREF holds red in its lowest byte while a 32-bit DIB pixel has blue there, so
            // the two change places: RGB(47, 103, 190) becomes 0xFF2F67BE.
            const COLORREF color = distance > radius - 1.5 ? border : face;
            *pixel++ = distance > radius ? 0 : 0xFF000000 | RGB(GetBValue(color), GetGValue(color), GetRValue(color));
        }
    }
    return bitmap;
}

void DrawStretched(CDC& dc, CZynImageStrip& strip, const CRect& rect, BYTE alpha)
{
    strip.DrawEx(&dc, rect, 0, CZynImageStrip::AlignStretch, CZynImageStrip::AlignStretch, CRect(0, 0, 0, 0), alpha);
}

}

// --- The window

BOOL CZynSmartDockingMarkerWnd::Create(CSize size, CWnd* wndOwner)
{
    static const CString windowClass = AfxRegisterWndClass(CS_SAVEBITS | CS_OWNDC);
    return CWnd::CreateEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_LAYERED, windowClass, nullptr, WS_POPUP,
                          CRect(CPoint(0, 0), size), wndOwner, 0);
}

// Has draw paint into a 32-bit bitmap of the window's size and hands that to the system, so no
// WM_PAINT handler is needed. draw runs before the method returns.
void CZynSmartDockingMarkerWnd::SetPicture(const std::function<void(CDC& dc)>& draw)
{
    if (!GetSafeHwnd())
        return;
    CRect rect;
    GetWindowRect(rect);
    SIZE size = rect.Size();
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof(BITMAPINFOHEADER);
    info.bmiHeader.biWidth = size.cx;
    info.bmiHeader.biHeight = size.cy;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    CBitmap bitmap;
    if (!bitmap.Attach(CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0)))
        return;
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    CBitmap* oldBitmap = dc.SelectObject(&bitmap);
    draw(dc);
    POINT sourcePoint{0, 0};
    // The alpha of each pixel counts, and the system expects colours already multiplied by it.
    BLENDFUNCTION blend{AC_SRC_OVER, 0, 255, AC_SRC_ALPHA};
    SystemInfo().UpdateLayeredWindow(m_hWnd, nullptr, nullptr, &size, dc.GetSafeHdc(), &sourcePoint, 0, &blend,
                                     ULW_ALPHA);
    dc.SelectObject(oldBitmap);
}

void CZynSmartDockingMarkerWnd::Raise()
{
    if (GetSafeHwnd())
        SetWindowPos(&wndTopMost, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
}

BOOL CZynSmartDockingMarkerWnd::MoveCentered(CPoint centerPoint)
{
    CRect rect;
    GetWindowRect(rect);
    const CPoint point(centerPoint.x - rect.Width() / 2, centerPoint.y - rect.Height() / 2);
    // FALSE for an unmoved window lets MoveCentralGroup keep its hit.
    if (rect.TopLeft() == point)
        return FALSE;
    SetWindowPos(&wndTopMost, point.x, point.y, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    return TRUE;
}

// --- A marker at the frame's side

CZynSmartDockingMarker::~CZynSmartDockingMarker()
{
    if (m_wnd.GetSafeHwnd())
        m_wnd.DestroyWindow();
}

int CZynSmartDockingMarker::GetTheme(const CZynSmartDockingParams& params)
{
    return params.m_nTheme ? params.m_nTheme : Theme().GetSmartDockingStyle();
}

void CZynSmartDockingMarker::InitImages(CZynSmartDockingParams& params)
{
    // FrameLeft (0) and PaneLeft (4) both give slot 0, PaneTop (6) gives 2. PaneTab (8) would give
    // 0 as well, so it gets picture 4 by a case of its own.
    const int slot = m_nID % Manager::PaneLeft;
    const int image = m_nID == Manager::PaneTab ? 4 : slot;
    const MarkerTheme& theme = GetThemeData(GetTheme(params));
    const BOOL custom = IsSet(params.m_arMarkers[image]);
    LoadImage(m_images, custom ? params.m_arMarkers[image] : theme.images[image], params, !custom && theme.dark);
    if (custom && params.m_clrToneSource != NoColor && params.m_clrToneDest != NoColor)
        m_images.AdaptColors(params.m_clrToneSource, params.m_clrToneDest);
    m_hotImages.Clear();
    // An application that replaces the calm picture but not the hot one gets no hot picture; Draw
    // then uses the calm one at full opacity.
    if (IsSet(params.m_arHotMarkers[image]))
        LoadImage(m_hotImages, params.m_arHotMarkers[image], params, false);
    else if (!custom)
        LoadImage(m_hotImages, HotImages[image], params, theme.dark);
    m_size = ScaledSize(m_images, m_pWndOwner);
}

BOOL CZynSmartDockingMarker::Create(int id, CWnd* wndOwner)
{
    m_nID = id;
    m_pWndOwner = wndOwner;
    // The pictures come first, as they give the size of the window.
    InitImages(CZynSmartDockingParams::Get());
    if (!m_wnd.Create(m_size, wndOwner))
        return FALSE;
    m_wnd.SetPicture([this](CDC& dc) { Draw(dc, CPoint(0, 0)); });
    return TRUE;
}

void CZynSmartDockingMarker::Destroy()
{
    if (m_wnd.GetSafeHwnd())
        m_wnd.DestroyWindow();
}

void CZynSmartDockingMarker::Show(BOOL show)
{
    if (m_wnd.GetSafeHwnd())
        m_wnd.ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

void CZynSmartDockingMarker::AdjustPos(CRect frameRect)
{
    if (!m_wnd.GetSafeHwnd())
        return;
    const int offset = CZynCommonTools::ScaleByDpi(EdgeDistance, m_pWndOwner);
    // Half the marker is added because MoveCentered takes a centre. In a frame 1000 wide with an
    // offset of 16 and a marker of 40, FrameLeft is centred at 36 and covers 16 to 56.
    frameRect.DeflateRect(offset + m_size.cx / 2, offset + m_size.cy / 2);
    CPoint point = frameRect.CenterPoint();
    if (m_nID == Manager::FrameLeft)
        point.x = frameRect.left;
    else if (m_nID == Manager::FrameRight)
        point.x = frameRect.right;
    else if (m_nID == Manager::FrameTop)
        point.y = frameRect.top;
    else
        point.y = frameRect.bottom;
    m_wnd.MoveCentered(point);
}

void CZynSmartDockingMarker::Highlight(BOOL hot)
{
    if (m_bHot == hot)
        return;
    m_bHot = hot;
    m_wnd.SetPicture([this](CDC& dc) { Draw(dc, CPoint(0, 0)); });
}

BOOL CZynSmartDockingMarker::IsPtIn(CPoint screenPoint)
{
    // A hidden marker can't be hit, which keeps a side that isn't enabled from being chosen.
    if (!m_wnd.GetSafeHwnd() || !m_wnd.IsWindowVisible())
        return FALSE;
    CRect rect;
    m_wnd.GetWindowRect(rect);
    return rect.PtInRect(screenPoint);
}

void CZynSmartDockingMarker::Draw(CDC& dc, CPoint pt)
{
    CZynImageStrip& strip = m_bHot && m_hotImages.GetCount() ? m_hotImages : m_images;
    DrawStretched(dc, strip, CRect(pt, m_size), m_bHot ? 255 : CalmAlpha);
}

// --- The group over a pane

BOOL CZynSDCentralMarker::Create(int id, CZynSDCentralGroup* group, CWnd* wndOwner)
{
    m_nID = id;
    m_pGroup = group;
    m_pWndOwner = wndOwner;
    InitImages(CZynSmartDockingParams::Get());
    // Without a picture the group's Create gives up and makes no window.
    return m_images.GetCount() > 0;
}

void CZynSDCentralMarker::Highlight(BOOL hot)
{
    if (m_bHot == hot)
        return;
    m_bHot = hot;
    // The five share one picture, so a change in one redraws them all.
    m_pGroup->Redraw();
}

BOOL CZynSDCentralMarker::IsPtIn(CPoint screenPoint)
{
    CWnd& wnd = m_pGroup->GetWnd();
    if (!m_bVisible || !wnd.GetSafeHwnd() || !wnd.IsWindowVisible())
        return FALSE;
    wnd.ScreenToClient(&screenPoint);
    return m_rect.PtInRect(screenPoint);
}

CZynSDCentralGroup::~CZynSDCentralGroup()
{
    Destroy();
}

BOOL CZynSDCentralGroup::Create(CWnd* wndOwner)
{
    if (m_wnd.GetSafeHwnd())
        return TRUE;
    CZynSmartDockingParams& params = CZynSmartDockingParams::Get();
    const MarkerTheme& theme = GetThemeData(CZynSmartDockingMarker::GetTheme(params));
    // The picture of the left marker decides for the whole group whether size and inset follow the
    // application or the theme.
    const BOOL custom = IsSet(params.m_arMarkers[0]);
    const CSize size = custom ? params.m_sizeCentralGroup : CSize(theme.size, theme.size);
    m_size = CSize(CZynCommonTools::ScaleByDpi(size.cx, wndOwner), CZynCommonTools::ScaleByDpi(size.cy, wndOwner));
    const int inset = custom ? 0 : CZynCommonTools::ScaleByDpi(theme.inset, wndOwner);
    for (int n = 0; n < 5; n++) {
        CZynSDCentralMarker& marker = m_markers[n];
        if (!marker.Create(Manager::PaneLeft + n, this, wndOwner))
            return FALSE;
        const CSize markerSize = marker.GetSize();
        // Starts at the centre, where the tab marker stays. With a group of 110, an inset of 7 and
        // markers of 30, left is at 7, 40 and right at 73, 40.
        CPoint pt((m_size.cx - markerSize.cx) / 2, (m_size.cy - markerSize.cy) / 2);
        if (n == 0)
            pt.x = inset;
        else if (n == 1)
            pt.x = m_size.cx - markerSize.cx - inset;
        else if (n == 2)
            pt.y = inset;
        else if (n == 3)
            pt.y = m_size.cy - markerSize.cy - inset;
        marker.m_rect = CRect(pt, markerSize);
    }
    // The application's ground goes first, then the theme's, then a drawn diamond. Custom markers
    // without a ground picture get none.
    if (IsSet(params.m_nCentralGroup))
        LoadImage(m_ground, params.m_nCentralGroup, params, false);
    else if (theme.ground && !custom)
        LoadImage(m_ground, theme.ground, params, theme.dark);
    else if (!custom)
        MakeGround(params, wndOwner);
    if (!m_wnd.Create(m_size, wndOwner))
        return FALSE;
    // SetPicture does nothing without a window, so this has to follow its creation.
    Redraw();
    return TRUE;
}

void CZynSDCentralGroup::MakeGround(const CZynSmartDockingParams& params, const CWnd* wndOwner)
{
    COLORREF face, border;
    Theme().GetSmartDockingColors(face, border);
    m_ground.Clear();
    m_ground.SetBitmap(CreateDiamond(m_size, CZynCommonTools::ScaleByDpi(params.m_nCentralGroupOffset, wndOwner),
                                     params.m_clrBaseBackground != NoColor ? params.m_clrBaseBackground : face,
                                     params.m_clrBaseBorder != NoColor ? params.m_clrBaseBorder : border),
                       m_size);
}

void CZynSDCentralGroup::Destroy()
{
    if (m_wnd.GetSafeHwnd())
        m_wnd.DestroyWindow();
}

void CZynSDCentralGroup::Show(BOOL show)
{
    if (m_wnd.GetSafeHwnd())
        m_wnd.ShowWindow(show ? SW_SHOWNOACTIVATE : SW_HIDE);
}

BOOL CZynSDCentralGroup::AdjustPos(CRect targetRect, int showTab)
{
    // Redraws only when the tab marker changes. showTab is compared with a BOOL, so apart from -1
    // it must be exactly 0 or 1.
    if (showTab != -1 && m_markers[4].m_bVisible != showTab) {
        m_markers[4].m_bVisible = showTab;
        Redraw();
    }
    return m_wnd.GetSafeHwnd() && m_wnd.MoveCentered(targetRect.CenterPoint());
}

CZynSmartDockingMarker* CZynSDCentralGroup::GetMarker(int id)
{
    return id >= Manager::PaneLeft && id <= Manager::PaneTab ? &m_markers[id - Manager::PaneLeft] : nullptr;
}

void CZynSDCentralGroup::SetEnabledSides(DWORD enabledAlign)
{
    constexpr DWORD Sides[] = {CBRS_ALIGN_LEFT, CBRS_ALIGN_RIGHT, CBRS_ALIGN_TOP, CBRS_ALIGN_BOTTOM};
    BOOL changed = FALSE;
    for (int n = 0; n < 4; n++) {
        const BOOL visible = (enabledAlign & Sides[n]) != 0;
        // Collected over the four sides, so that several changes cost one redraw. The tab marker
        // isn't touched.
        changed |= m_markers[n].m_bVisible != visible;
        m_markers[n].m_bVisible = visible;
    }
    if (changed)
        Redraw();
}

void CZynSDCentralGroup::Redraw()
{
    // The ground is painted first, or it would cover the markers. A marker that isn't visible is
    // left out of the new picture and so vanishes.
    m_wnd.SetPicture([this](CDC& dc) {
        if (m_ground.GetCount())
            DrawStretched(dc, m_ground, CRect(CPoint(0, 0), m_size), CalmAlpha);
        for (CZynSDCentralMarker& marker : m_markers)
            if (marker.m_bVisible)
                marker.Draw(dc, marker.m_rect.TopLeft());
    });
}
