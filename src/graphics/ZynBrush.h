#pragma once
// What fills and lines are painted with: a colour, a gradient or a picture.

#include <functional>

#include "graphics/ZynColor.h"
#include "graphics/ZynGraphicsResource.h"
#include "graphics/ZynMatrix.h"

class CZynImage;

// The numbers are part of stored data.
enum ZynGradient {
    ZynGradientNone = 0,
    ZynGradientVertical = 1, // the second colour at the top, the first at the bottom
    ZynGradientHorizontal = 2,
    ZynGradientDiagonalDown = 3, // from the top left
    ZynGradientDiagonalUp = 4,   // from the top right
    ZynGradientCenterVertical = 5,
    ZynGradientCenterHorizontal = 6,
    ZynGradientRadialTop = 7,
    ZynGradientRadialCenter = 8,
    ZynGradientRadialBottom = 9,
    ZynGradientRadialLeft = 10,
    ZynGradientRadialRight = 11,
    ZynGradientRadialTopLeft = 12,
    ZynGradientRadialTopRight = 13,
    ZynGradientRadialBottomLeft = 14,
    ZynGradientRadialBottomRight = 15,
    ZynGradientBevel = 16,
    ZynGradientPipeHorizontal = 17,
    ZynGradientPipeVertical = 18,
};

struct CZynGradientStop {
    CZynColor color;
    double offset = 0;

    bool operator==(const CZynGradientStop&) const = default;
};

// A place in a gradient: each coordinate is absolute or a percentage of the filled shape's bounds.
struct CZynGradientPoint {
    enum { AbsoluteX = 1, AbsoluteY = 2 };

    double x = 0;
    double y = 0;
    int flags = 0;

    bool operator==(const CZynGradientPoint&) const = default;
};

class CZynBrush : public CZynGraphicsResource
{
public:
    enum SpreadMode { Pad, Repeat, Reflect };

    CZynBrush();
    CZynBrush(const CZynColor& color, double opacity = 1);
    CZynBrush(const CZynColor& color1, const CZynColor& color2, int gradientType, double opacity = 1);
    CZynBrush(const CZynColor& color1, COLORREF color2, int gradientType, double opacity = 1)
        : CZynBrush(color1, CZynColor(color2), gradientType, opacity)
    {
    }
    CZynBrush(const CZynColor& color, int gradientType, double opacity); // towards white
    CZynBrush(const CZynBrush& other);
    ~CZynBrush() override;
    CZynBrush& operator=(const CZynBrush& other);

    void SetColor(const CZynColor& color, double opacity = 1);
    void SetColors(const CZynColor& color1, const CZynColor& color2, int gradientType, double opacity = 1);
    void SetOpacity(double opacity);
    // The brush keeps a copy. `colour` fills where the picture can't be drawn. With alignToSurface the tiles of
    // neighbouring shapes match, else they begin at each shape's corner.
    void SetImage(const CZynImage& image, const CZynColor& color = CZynColor(), BOOL alignToSurface = FALSE);
    void SetLinearGradient(const std::vector<CZynGradientStop>& stops, const CZynGradientPoint& start,
                           const CZynGradientPoint& end, const std::vector<CZynMatrix>& transforms = {},
                           int spread = Pad);
    void SetRadialGradient(const std::vector<CZynGradientStop>& stops, const CZynGradientPoint& center,
                           const CZynGradientPoint& radius, const CZynGradientPoint& focus,
                           const std::vector<CZynMatrix>& transforms = {}, int spread = Pad);
    void SetBevelDepth(int depth) { m_bevelDepth = depth; }
    void Empty();

    const CZynColor& GetColor() const { return m_color1; }
    const CZynColor& GetColor2() const { return m_color2; }
    int GetGradientType() const { return m_gradientType; }
    double GetOpacity() const { return m_opacity; }
    int GetBevelDepth() const { return m_bevelDepth; } // -1: automatic
    const CZynImage* GetImage() const { return m_image.get(); }
    BOOL IsImageAlignedToSurface() const { return m_alignImage; }
    const std::vector<CZynGradientStop>& GetGradientStops() const { return m_stops; }
    const CZynGradientPoint& GetGradientStart() const { return m_start; } // of radial ones the centre
    const CZynGradientPoint& GetGradientEnd() const { return m_end; }     // of radial ones the focus
    const CZynGradientPoint& GetGradientRadius() const { return m_radius; }
    const std::vector<CZynMatrix>& GetTransforms() const { return m_transforms; }
    int GetSpreadMode() const { return m_spread; }

    BOOL IsEmpty() const; // nothing is painted with an empty brush
    // Neither colour, no picture, no stops: what the drawing calls ask.
    BOOL IsFullyEmpty() const;
    BOOL IsEqual(const CZynBrush& other) const;
    // FALSE when one of the flags kept it from copying.
    BOOL CopyFrom(const CZynBrush& other, BOOL skipFromEmpty = FALSE, BOOL skipToEmpty = FALSE);

    // Of both colours, the stops and the picture.
    void Blend(const CZynBrush& other, double x);
    void MakeLighter(double ratio = 0.25);
    void MakeDarker(double ratio = 0.25);
    void SetLuminance(double value);
    void SetLuminanceDarkImage(double value); // the picture is darkened instead
    void ScaleOpacity(double factor);
    void AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness = FALSE);
    void ReplaceColor(const CZynColor& from, const CZynColor& to);
    void ReplaceColors(const std::function<COLORREF(COLORREF)>& change); // each once, whatever comes of the others
    void InvertColors();
    void InvertLightness();
    void ConvertToGrayscale(double factor = 1);
    void MakeMonochrome();
    void MakeWhiteMask(double opacity = -1); // negative: the brush's own

    void SerializeData(CArchive& archive) override;

private:
    BOOL HasImage() const;
    template <class Change>
    void ChangeColors(Change change);

    CZynColor m_color1;
    CZynColor m_color2;
    double m_opacity = 1;
    int m_gradientType = ZynGradientNone;
    int m_bevelDepth = -1;
    int m_spread = Pad;
    BOOL m_alignImage = FALSE;
    std::unique_ptr<CZynImage> m_image;
    std::vector<CZynGradientStop> m_stops;
    CZynGradientPoint m_start;
    CZynGradientPoint m_end;
    CZynGradientPoint m_radius;
    std::vector<CZynMatrix> m_transforms;
};
