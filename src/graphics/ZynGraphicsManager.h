#pragma once
// The drawing surface of charts, gauges, diagrams, SVG pictures and the visual container. Everything is in doubles;
// integers are the corners of pixels. Back ends implement the primitives, the figures made of them stand here.

#include <vector>

#include "graphics/ZynBrush.h"
#include "graphics/ZynGeometry.h"
#include "graphics/ZynImage.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"

class CBitmap;
class CDC;

enum ZynGraphicsKind {
    ZynGraphicsDefault = 0,
    ZynGraphicsGDI = 1,
    ZynGraphicsD2D = 2,
    ZynGraphicsGdiPlus = 3,
};

// What a back end can do.
enum ZynGraphicsCapability : DWORD {
    ZynCanDrawEffects = 0x1,         // shadows and glows through offscreen layers
    ZynCanDrawTranslucentBand = 0x2, // the rubber band of a selection
    ZynCanDrawSeamless = 0x8,        // neighbouring fills meet; nothing has to be drawn over their seams
    ZynCanDrawEverything = 0x3F,
};

// What a Direct2D manager is made with; zeros mean the defaults.
struct CZynGraphicsManagerParams {
    BOOL softwareRendering = FALSE;
    BOOL premultipliedAlpha = FALSE; // the target keeps real transparency
    float dpiX = 0;
    float dpiY = 0;
};

// Something drawn apart from the rest, turned into a shadow or a glow and then put below or above it.
class CZynEffectLayer
{
public:
    CZynEffectLayer();
    virtual ~CZynEffectLayer();
    virtual void SetTransform(const CZynMatrix& transform) {}
    // The finished bitmap, which the caller deletes, or null when there is nothing to show.
    virtual HBITMAP CreateEffectBitmap(HBITMAP drawn, BOOL isDirect2D) = 0;

    CZynRect m_rect;
    CZynPoint m_offset;

private:
    friend class CZynGraphicsManager;
    std::unique_ptr<CZynGraphicsManager> m_manager;
    std::unique_ptr<CBitmap> m_bitmap;
};

struct CZynShadowOffsets {
    double x = 2;
    double y = 2;
};

class CZynGraphicsManager : public CObject
{
    DECLARE_DYNAMIC(CZynGraphicsManager)

public:
    ~CZynGraphicsManager() override;

    // The caller owns the manager. Kind 0 is the default one. With fallback a manager comes back in any case: where
    // Direct2D can't draw, GDI does.
    static CZynGraphicsManager* CreateManager(int kind = ZynGraphicsDefault, BOOL fallback = TRUE,
                                              const CZynGraphicsManagerParams* params = nullptr);
    using CreateHook = CZynGraphicsManager* (*)(int kind, BOOL fallback, const CZynGraphicsManagerParams* params);
    static CreateHook m_createHook; // asked first
    static int m_defaultKind;
    static BOOL m_bSnapLinesToPixels; // horizontal and vertical lines
    static BOOL m_bSnapRectanglesToPixels;

    int GetKind() const { return m_kind; }
    DWORD GetCapabilities() const { return m_capabilities; }
    CZynGraphicsManager* GetParentManager() const { return m_parent; }
    // Managers with one root share the native objects of their resources.
    BOOL IsSameRootManager(const CZynGraphicsManager* other) const { return !other || other->m_owner == m_owner; }
    CZynNativeOwner& GetNativeOwner() const { return *m_owner; }
    BOOL IsOffscreen() const { return m_targetImage || m_targetBitmap; }

    // --- Target and pass. Drawing does something only between BeginDraw and EndDraw.

    // Draws into the bitmap (which gets a new picture of the rectangle's size) or the image until it is deleted. The
    // rectangle's corner is the offscreen picture's origin. Null when there is nothing to draw on.
    virtual CZynGraphicsManager* CreateOffscreenManagerEx(const CZynRect& rect, CBitmap* bitmap,
                                                          BOOL noBackground = FALSE);
    virtual CZynGraphicsManager* CreateOffscreenManager(const CZynRect& rect, CZynImage* image) = 0;
    virtual BOOL IsDirect2D() const { return FALSE; }
    virtual BOOL IsValid() const = 0;
    virtual void BindDCAndRect(CDC* dc, const CRect& rect) = 0;
    virtual void BindDC(CDC* dc, BOOL doubleBuffer = TRUE) = 0;
    virtual BOOL BeginDraw() = 0;
    virtual void EndDraw() = 0;
    virtual void Clear(const CZynColor& color = CZynColor()) = 0; // empty: the window colour
    virtual BOOL HasBindError() const { return FALSE; }
    virtual BOOL SupportsTransparency() const { return FALSE; }
    virtual void SetAntialiasing(BOOL on) = 0;
    virtual BOOL IsAntialiasing() const = 0;

    // --- Primitives

    void DrawLineXY(double x1, double y1, double x2, double y2, const CZynBrush& brush, double lineWidth = 1,
                    const CZynStrokeStyle* style = nullptr)
    {
        DrawLine({x1, y1}, {x2, y2}, brush, lineWidth, style);
    }
    virtual void DrawLine(const CZynPoint& from, const CZynPoint& to, const CZynBrush& brush, double lineWidth = 1,
                          const CZynStrokeStyle* style = nullptr) = 0;
    virtual void DrawLines(const CZynPointsArray& points, const CZynBrush& brush, double lineWidth = 1,
                           const CZynStrokeStyle* style = nullptr) = 0;
    virtual void DrawScatter(const CZynPointsArray& points, const CZynBrush& brush, double pointSize) = 0;
    virtual void DrawRectangle(const CZynRect& rect, const CZynBrush& brush, double lineWidth = 1,
                               const CZynStrokeStyle* style = nullptr) = 0;
    virtual void FillRectangle(const CZynRect& rect, const CZynBrush& brush) = 0;
    virtual void DrawRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush, double lineWidth = 1,
                                      const CZynStrokeStyle* style = nullptr) = 0;
    virtual void FillRoundedRectangle(const CZynRoundedRect& rect, const CZynBrush& brush) = 0;
    virtual void DrawEllipse(const CZynEllipse& ellipse, const CZynBrush& brush, double lineWidth = 1,
                             const CZynStrokeStyle* style = nullptr) = 0;
    virtual void FillEllipse(const CZynEllipse& ellipse, const CZynBrush& brush) = 0;
    // Angles are in degrees, counter-clockwise from three o'clock.
    virtual void DrawArcBetweenPoints(const CZynPoint& from, const CZynPoint& to, const CZynSize& radii, BOOL clockwise,
                                      BOOL largeArc, const CZynBrush& brush, double lineWidth = 1,
                                      const CZynStrokeStyle* style = nullptr) = 0;
    virtual void DrawArc(const CZynEllipse& ellipse, double startAngle, double finishAngle, BOOL clockwise,
                         const CZynBrush& brush, double lineWidth = 1, const CZynStrokeStyle* style = nullptr) = 0;
    virtual void DrawGeometry(const CZynGeometry& geometry, const CZynBrush& brush, double lineWidth = 1,
                              const CZynStrokeStyle* style = nullptr) = 0;
    virtual void FillGeometry(const CZynGeometry& geometry, const CZynBrush& brush) = 0;
    // A zero size is the picture's own; an empty source the whole picture; interpolation 0 the nearest pixel.
    virtual void DrawImage(const CZynImage& image, const CZynPoint& topLeft, const CZynSize& size = CZynSize(),
                           double opacity = 1, int interpolation = 1, const CZynRect& source = CZynRect()) = 0;
    virtual void DrawText(const CString& text, const CZynRect& rect, const CZynTextFormat& format,
                          const CZynBrush& brush) = 0;
    void DrawTextAt(LPCTSTR text, const CZynRect& rect, const CZynTextFormat& format, const CZynBrush& brush);
    // A format that wraps words needs the width it wraps at.
    virtual CZynSize GetTextSize(const CString& text, const CZynTextFormat& format, double maxWidth = 0,
                                 BOOL ignoreAngle = FALSE) = 0;
    virtual double GetTextBaseline(const CZynTextFormat& format) = 0; // below the top of a line
    CZynSize GetTextSizeOf(LPCTSTR text, const CZynTextFormat& format, double maxWidth = 0, BOOL ignoreAngle = FALSE);

    // --- Flat figures

    void DrawPolygonArray(const CZynPointsArray& points, const CZynBrush& fill, const CZynBrush& line)
    {
        DrawPolygonEx(points, fill, line);
    }
    void DrawPolygonEx(const CZynPointsArray& points, const CZynBrush& fill, const CZynBrush& line,
                       double lineWidth = 1, const CZynStrokeStyle* style = nullptr)
    {
        DrawPolygon(points.GetData(), points.GetSize(), fill, line, lineWidth, style);
    }
    virtual void DrawPolygon(const CZynPoint* points, int count, const CZynBrush& fill, const CZynBrush& line,
                             double lineWidth = 1, const CZynStrokeStyle* style = nullptr);
    virtual void DrawBeveledRectangle(const CZynRect& rect, const CZynBrush& brush, int bevel = -1,
                                      BOOL drawBorder = FALSE);
    virtual void FillGeometryBevel(const CZynBrush& brush, const CZynGeometry& outer, const CZynGeometry& inner);
    // The head points from the first to the second point, its sides `angle` degrees away from the line. Position 1 and
    // 2 push it on by half its length and all of it.
    virtual void DrawArrowHead(const CZynPoint& from, const CZynPoint& to, double length, const CZynBrush& fill,
                               const CZynBrush& line, double angle = 30, int position = 0, double lineWidth = 1,
                               const CZynStrokeStyle* style = nullptr);
    virtual void DrawNotchedArrowHead(const CZynPoint& from, const CZynPoint& to, double length, const CZynBrush& fill,
                                      const CZynBrush& line, double angle = 30, int position = 0, double lineWidth = 1,
                                      const CZynStrokeStyle* style = nullptr);
    virtual void DrawQuadrangle(const CZynPoint& p1, const CZynPoint& p2, const CZynPoint& p3, const CZynPoint& p4,
                                const CZynBrush& fill, const CZynBrush& line, double lineWidth = 1);
    virtual void DrawCheckBox(const CZynRect& rect, int state, const CZynColor& color, const CZynBrush& fill);
    virtual void DrawRadioButton(const CZynRect& rect, BOOL on, const CZynColor& color, const CZynBrush& fill);
    // A tab: round corners at one side, feet that bend outward at the open one.
    virtual void DrawOpenRoundedRect(double x1, double x2, double y1, double y2, const CZynSize& radius,
                                     const CZynBrush& line, const CZynBrush& fill, double lineWidth = 1,
                                     BOOL noLeftFoot = FALSE, BOOL noRightFoot = FALSE, BOOL roundedAtY1 = TRUE);

    // --- Pies and rings. The hole is a part of the radius; the offset moves a slice out along its middle.

    void DrawPie(const CZynEllipse& ellipse, double start, double finish, const CZynBrush& fill, const CZynBrush& line,
                 double offset = 0, double lineWidth = 1, const CZynStrokeStyle* style = nullptr)
    {
        DrawDoughnut(ellipse, 0, start, finish, fill, line, offset, lineWidth, style);
    }
    virtual void DrawDoughnut(const CZynEllipse& ellipse, double hole, double start, double finish,
                              const CZynBrush& fill, const CZynBrush& line, double offset = 0, double lineWidth = 1,
                              const CZynStrokeStyle* style = nullptr);
    enum DoughnutParts {
        TopFace = 1,
        OuterWallStart = 2,
        OuterWallFinish = 4,
        CutFaceStart = 8,
        CutFaceFinish = 16,
        InnerWall = 32,
        AllDoughnutParts = 63,
    };
    void Draw3DPie(const CZynEllipse& ellipse, double height, double start, double finish, const CZynBrush& fill,
                   const CZynBrush& side, const CZynBrush& line, double offset = 0, int parts = AllDoughnutParts,
                   double lineWidth = 1, const CZynStrokeStyle* style = nullptr)
    {
        Draw3DDoughnut(ellipse, 0, height, start, finish, fill, side, line, offset, parts, lineWidth, style);
    }
    virtual void Draw3DDoughnut(const CZynEllipse& ellipse, double hole, double height, double start, double finish,
                                const CZynBrush& fill, const CZynBrush& side, const CZynBrush& line, double offset = 0,
                                int parts = AllDoughnutParts, double lineWidth = 1,
                                const CZynStrokeStyle* style = nullptr);
    virtual void DrawTorus(const CZynEllipse& ellipse, double thickness, double start, double finish,
                           const CZynBrush& fill, const CZynBrush& second, const CZynBrush& line, double offset = 0,
                           int parts = AllDoughnutParts);

    // --- Sections of funnels and pyramids, from sectionTop to sectionBottom below the rectangle's top

    void DrawSideShapeFlat(const CZynRect& rect, double neckHeight, double neckWidth, const CZynBrush& fill,
                           const CZynBrush& line, double sectionTop, double sectionBottom, double lineWidth = 1,
                           const CZynStrokeStyle* style = nullptr)
    {
        DrawSideShape(rect, 0, neckHeight, neckWidth, fill, line, sectionTop, sectionBottom, CZynBrush(), lineWidth,
                      style);
    }
    virtual void DrawSideShape(const CZynRect& rect, double depth, double neckHeight, double neckWidth,
                               const CZynBrush& fill, const CZynBrush& line, double sectionTop, double sectionBottom,
                               const CZynBrush& top = CZynBrush(), double lineWidth = 1,
                               const CZynStrokeStyle* style = nullptr);
    void DrawPyramidFlat(const CZynRect& rect, const CZynBrush& fill, const CZynBrush& line, double sectionTop,
                         double sectionBottom, double lineWidth = 1, const CZynStrokeStyle* style = nullptr)
    {
        DrawPyramid(rect, 0, fill, CZynBrush(), line, 0, sectionTop, sectionBottom, FALSE, CZynBrush(), lineWidth,
                    style);
    }
    virtual void DrawPyramid(const CZynRect& rect, double depth, const CZynBrush& fill, const CZynBrush& side,
                             const CZynBrush& line, double skew, double sectionTop, double sectionBottom, BOOL conical,
                             const CZynBrush& top = CZynBrush(), double lineWidth = 1,
                             const CZynStrokeStyle* style = nullptr);

    // --- Clip and layers. The modes are RGN_AND, RGN_OR, RGN_XOR, RGN_DIFF and RGN_COPY: only this shape counts,
    // within the latest layer. Whoever draws in another's picture cuts into what is there: RGN_AND. ReleaseClip takes
    // off the latest clip and brings back what counted before.

    virtual void SetClipRect(const CZynRect& rect, int mode = RGN_COPY);
    void SetClipEllipse(const CZynEllipse& ellipse, int mode = RGN_COPY);
    void SetClipRoundedRect(const CZynRoundedRect& rect, int mode = RGN_COPY);
    virtual void SetClipGeometry(const CZynGeometry& geometry, int mode = RGN_COPY) = 0;
    virtual void ReleaseClip() = 0;
    // What is drawn until PopLayer appears at once, cut to the mask and as translucent as asked. Layers nest.
    virtual void PushLayer(const CZynGeometry& mask, double opacity = 1, const CZynMatrix& maskTransform = {}) = 0;
    virtual void PushOpacityMaskLayer(const CZynGeometry& mask, const CZynBrush& brush,
                                      const CZynMatrix& maskTransform = {}) = 0;
    virtual void PopLayer() = 0;

    // --- Geometries

    // Mode RGN_DIFF is the first without the second.
    virtual BOOL CombineGeometry(CZynGeometry& result, const CZynGeometry& first, const CZynGeometry& second,
                                 int mode) = 0;
    virtual void GetGeometryBoundingRect(const CZynGeometry& geometry, CZynRect& rect) = 0;
    virtual BOOL IsPointInGeometry(const CZynGeometry& geometry, const CZynPoint& point) = 0;

    // --- Native objects; null when one can't be made. They stay with the resource.

    virtual void* CreateGeometry(const CZynGeometry& geometry) = 0;
    virtual void* CreateTextFormat(const CZynTextFormat& format) = 0;
    virtual void* CreateBrush(const CZynBrush& brush) = 0;
    virtual void* CreateImage(const CZynImage& image) = 0;
    virtual void* CreateStrokeStyle(const CZynStrokeStyle& style) = 0;
    BOOL DestroyGeometry(const CZynGeometry& geometry) { return DestroyNative(geometry); }
    BOOL DestroyTextFormat(const CZynTextFormat& format) { return DestroyNative(format); }
    BOOL DestroyBrush(const CZynBrush& brush) { return DestroyNative(brush); }
    BOOL DestroyImage(const CZynImage& image) { return DestroyNative(image); }
    BOOL DestroyStrokeStyle(const CZynStrokeStyle& style) { return DestroyNative(style); }
    virtual BOOL SetBrushOpacity(const CZynBrush& brush) = 0;
    virtual CZynSize GetImageSize(const CZynImage& image) = 0;
    // `part` is cut out of the source; an empty one takes all.
    virtual BOOL CopyImageRect(const CZynImage& source, CZynImage& target, const CZynRect& part = CZynRect()) = 0;
    virtual HBITMAP ExportImageToBitmap(const CZynImage& image) = 0; // the caller deletes it
    // The image's colour theme, light ratio and grey scale, put into a bitmap.
    static BOOL ApplyImageEffects(const CZynImage& image, HBITMAP bitmap);

    // --- Transforms

    virtual void PushTransform() {}
    virtual BOOL PopTransform() { return FALSE; }
    virtual void ResetTransform() { m_scale = {1, 1}; }
    virtual void RotateTransform(double angle, const CZynPoint& center = NoCenter()) {}
    virtual void ScaleTransform(const CZynSize& factors, const CZynPoint& center = NoCenter()) { m_scale = factors; }
    virtual void TranslateTransform(const CZynSize& offset) {}
    virtual void SetTransformMatrix(const CZynMatrix& matrix) {}
    virtual void GetTransformMatrix(CZynMatrix& matrix) const { matrix.Reset(); }
    virtual void TransformPoint(CZynPoint& point) const {}
    virtual BOOL MirrorTransform(const CZynRect& rect) { return FALSE; } // about the rectangle's vertical middle
    void CopyTransformFrom(const CZynGraphicsManager* other);
    const CZynSize& GetScale() const { return m_scale; }
    void SetScale(const CZynSize& scale) { m_scale = scale; }
    static constexpr CZynPoint NoCenter() { return {-1, -1, 0}; }

    // Makes the other manager this one's parent.
    virtual void CopySettingsFrom(CZynGraphicsManager* other, BOOL noBackground = FALSE);

    // --- Shadows and effects

    // The angle is in degrees, the transparency in percent.
    void SetShadow(BOOL enable, const CZynColor& color, int transparency = 30, int angle = 45, int distance = 3);
    void EnableShadow(BOOL enable, const CZynShadowOffsets& offsets = {});

    // The manager owns the layer and returns the one that draws into it, or null.
    CZynGraphicsManager* AddOffscreenLayer(CZynEffectLayer* layer);
    void FlushOffscreenLayers(int count = -1); // the last ones added, -1 for all
    void RemoveOffscreenLayers(int count = -1);

    // --- State that callers set for a while

    CZynRect m_rectBrushReference;      // gradients run over it instead of over each shape, unless it is empty
    double m_opacityFactor = -1;        // every brush's opacity is multiplied by it; -1: off
    double m_dpiScale = 0;              // of a Direct2D target; 0: none
    BOOL m_isTransformAppended = FALSE; // new transforms act after the current one, not before it
    BOOL m_isRightToLeft = FALSE;       // set by the host before it paints
    BOOL m_isFillOnly = FALSE;          // charts leave out the lines around fills
    CRect m_printRect;                  // where the picture goes on the printed page; empty: the whole page

    // Of an offscreen picture: the point that its corner shows.
    virtual void SetOrigin(const CZynPoint& origin) { m_origin = origin; }
    const CZynPoint& GetOrigin() const { return m_origin; }
    const CZynRect& GetMirrorRect() const { return m_mirrorRect; }
    const CZynRect& GetTargetRect() const { return m_targetRect; }

    // Drops the native objects of all resources; they are made again when they are needed.
    void DestroyAllResources() { m_owner->DropAll(); }

protected:
    CZynGraphicsManager();
    CZynGraphicsManager(const CZynRect& rect, CZynImage* image);
    CZynGraphicsManager(const CZynRect& rect, CBitmap* bitmap);

    BOOL DestroyNative(const CZynGraphicsResource& resource);
    // While the shadow is on, everything is drawn in its colour and moved by its offset.
    virtual void OnShadowChanged() {}

    int m_kind = -1;
    DWORD m_capabilities = 0;
    CZynGraphicsManager* m_parent = nullptr;
    CZynImage* m_targetImage = nullptr;
    CBitmap* m_targetBitmap = nullptr;
    CZynRect m_targetRect;
    CZynPoint m_origin;
    BOOL m_noBackground = FALSE;
    BOOL m_isShadowOn = FALSE;
    CZynShadowOffsets m_shadowOffsets;
    CZynBrush m_shadowBrush;
    CZynSize m_scale{1, 1};

private:
    friend class CZynTransformScope;

    void SetParent(CZynGraphicsManager* parent);

    std::shared_ptr<CZynNativeOwner> m_owner = std::make_shared<CZynNativeOwner>(this);
    std::vector<CZynGraphicsManager*> m_children;
    std::vector<std::unique_ptr<CZynEffectLayer>> m_layers;
    CZynRect m_mirrorRect;
};

// Mirrors what is drawn in the rectangle while it lives, where the window lays out from right to left.
class CZynTransformScope
{
public:
    CZynTransformScope(CZynGraphicsManager* manager, const CZynRect& rect, BOOL mirror = TRUE);
    ~CZynTransformScope();
    CZynTransformScope(const CZynTransformScope&) = delete;
    CZynTransformScope& operator=(const CZynTransformScope&) = delete;

    BOOL IsActive() const { return m_manager != nullptr; }

private:
    CZynGraphicsManager* m_manager = nullptr;
};

// The two colours of a bevelled edge.
void GetBevelColors(const CZynColor& color, CZynColor& light, CZynColor& dark);
