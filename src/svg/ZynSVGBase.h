#pragma once
// What all elements of an SVG picture have in common: what they say about colours, strokes, fonts and transforms, and
// what holds for them once their ancestors have been asked.

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "graphics/ZynGeometry.h"
#include "graphics/ZynTextFormat.h"
#include "svg/ZynSVGPaint.h"

class CZynGraphicsManager;
class CZynSVG;
class CZynSVGStyle;
class CZynXmlElement;

// One change of colours on its way through a picture. It reaches every element once, however often one is referred to.
struct CZynSVGRecoloring {
    using Change = std::function<void(CZynBrush&)>;

    Change change;
    Change changeMask; // of masks, whose colours say how much shows through; none: they stay
    std::set<const CObject*> reached;
};

class CZynSVGBase : public CObject
{
    DECLARE_DYNAMIC(CZynSVGBase)

public:
    // Where a marker stands, and to where it turns.
    struct MarkerPlace {
        CZynPoint point;
        double angle = 0; // degrees

        bool operator==(const MarkerPlace&) const = default;
    };

    // What the element itself says. Numbers below 0, empty texts and paints without content say nothing.
    struct Properties {
        CString id;
        CString selector; // as style sheets name the element: .class or #id
        CString tagName;
        CString title;
        CString description;
        BOOL isStyled = FALSE; // by a rule for its selector; rules for its tag don't count then

        double opacity = -1;
        double fillOpacity = -1;
        double strokeOpacity = -1;
        double strokeWidth = -1;
        CZynSVGPaint fill;
        CZynSVGPaint stroke;
        CZynSVGPaint color; // what "currentColor" means
        CZynSVGStrokeStyle strokeStyle;
        CString fillRule;
        CString paintOrder; // the letters f, s and m in the order of painting
        BOOL isVisible = TRUE;

        CZynPoint position;
        std::vector<CZynMatrix> transforms;
        std::optional<CZynTextFormat> textFormat;
        double baselineShift = 0;
        BOOL isHanging = FALSE; // texts hang from their y

        // Ids of other elements.
        CString clipPath;
        CString mask;
        CString filter;
        CString markerStart;
        CString markerEnd;
        MarkerPlace startPlace;
        MarkerPlace endPlace;

        bool operator==(const Properties&) const = default;
    };

    // --- The tree

    CZynSVGBase* GetParent() const { return m_parent; }
    const CZynSVGBase* GetRoot() const;
    CZynSVGBase* GetRoot() { return const_cast<CZynSVGBase*>(std::as_const(*this).GetRoot()); }
    CZynSVG* GetDocument() const; // null for elements outside one
    // Where to say what went wrong; null for elements outside a document.
    CStringArray* GetErrorLog() const;
    void Report(const CString& message) const;

    // A copy for another place in a tree; of another class on demand, whose members the element must have.
    std::unique_ptr<CZynSVGBase> Clone(CZynSVGBase* newParent, const CRuntimeClass* record = nullptr) const;
    virtual void CopyFrom(const CZynSVGBase& other); // one of the same class
    virtual BOOL IsEqual(const CZynSVGBase& other) const;

    // In the whole picture.
    virtual CZynSVGBase* FindById(const CString& id);
    virtual const CZynSVGStyle* FindStyle(const CString& selector) const { return nullptr; }
    template <class Element>
    Element* FindElement(const CString& id) const // null when it is of another kind
    {
        return id.IsEmpty() ? nullptr : dynamic_cast<Element*>(const_cast<CZynSVGBase*>(GetRoot())->FindById(id));
    }

    // --- Reading

    virtual void ApplyStyleSheet(); // once the whole picture is read
    virtual void ResolveReferences() {}
    // Turns percents into user units. Sizes are parts of the view box, coordinates are counted from its corner.
    enum Axis { Vertical, Horizontal, Diagonal };
    virtual BOOL ResolvePercentage(double& value, Axis axis, BOOL isSize) const;
    virtual void SetExtraColor(const CZynColor& color) {}
    void SetPaintOrder(svg::Text text);
    // Reads what all elements can say. With `append` it is added to what a copy has from its original.
    void ReadAttributes(const CZynXmlElement& element, BOOL append = FALSE);
    BOOL ApplyStyleText(svg::Text declarations);
    void ApplyStyle(const CZynSVGStyle& style);
    BOOL ReadTransform(const CZynXmlElement& element, LPCTSTR name, BOOL append);
    double ReadLength(const CZynXmlElement& element, LPCTSTR name, Axis axis, BOOL isSize,
                      double defaultValue = 0) const;

    // --- Drawing

    virtual BOOL Draw(CZynGraphicsManager* manager) = 0;
    virtual void PrepareLayout(CZynGraphicsManager* manager) {} // before drawing: texts measure themselves
    virtual CZynRect GetBoundingRect() const = 0;               // in user units
    // All that drawing reaches: lines, markers and the transforms of what lies inside count too.
    virtual CZynRect GetPaintedRect(CZynGraphicsManager& manager) const;
    virtual CZynRect GetViewBoxRect() const { return CZynRect(); }
    virtual BOOL IsPreserveAspectRatio() const { return FALSE; }
    virtual std::unique_ptr<CZynGeometry> CreateGeometry() const { return nullptr; }
    virtual const CZynGeometry* GetGeometry() const { return nullptr; } // the element's own
    BOOL HasTransform() const { return !m_own.transforms.empty(); }
    CZynMatrix GetTransform() const { return svg::Combine(m_own.transforms); }
    // The number of states that the caller pops after drawing.
    int ApplyTransform(CZynGraphicsManager* manager) const;

    // What the element is painted with, whoever says it. It may say that nothing is painted.
    CZynSVGPaint GetPaint(BOOL isFill, BOOL applyDefaultFill = TRUE) const;
    double GetFillOpacity() const { return GetOpacity(&Properties::fillOpacity); } // below 0: nobody says it
    double GetStrokeOpacity() const { return GetOpacity(&Properties::strokeOpacity); }
    double GetStrokeWidth(BOOL applyDefault = TRUE) const;
    CZynSVGStrokeStyle GetStrokeStyle() const;
    // Dashes count in line widths when they are drawn.
    CZynSVGStrokeStyle GetScaledStrokeStyle(double lineWidth) const;
    CString GetFillRule() const;
    BOOL IsNonZeroFillRule() const { return GetFillRule() != u"evenodd"; }
    const CZynTextFormat& GetTextFormat() const;
    CString GetPaintOrder() const;
    int GetFillPaintOrder() const; // places in the order of painting
    int GetStrokePaintOrder() const;

    // --- Colours. A document can limit these to some of its elements.

    void AdaptColors(COLORREF baseColor, COLORREF toneColor, BOOL keepLightness = FALSE);
    void ReplaceColor(COLORREF from, COLORREF to);
    void InvertColors();
    void InvertLightness();
    void ConvertToGrayScale(double lightness = 1);
    void MakeLighter(double ratio = 0.25);
    void MakeDarker(double ratio = 0.25);
    void ConvertToMonochrome(); // black where it is light, else white
    void MultiplyOpacity(double factor);
    virtual void Recolor(CZynSVGRecoloring& recoloring);

    const Properties& GetOwn() const { return m_own; }
    const CString& GetId() const { return m_own.id; }
    BOOL IsVisible() const { return m_own.isVisible; }

protected:
    CZynSVGBase() = default;
    CZynSVGBase(CZynSVGBase* parent, const CZynXmlElement& element);

    BOOL IsRecolorTarget() const;
    BOOL ApplyDefaultFill();
    CZynTextFormat& EnsureOwnTextFormat();
    CZynRect GetGeometryBounds() const; // in whole units
    CZynRect GetExactBounds(CZynGraphicsManager& manager) const;

    // Paints a shape: the fill, then the stroke, or the other way round where the picture says so.
    using FillShape = std::function<void(const CZynBrush&)>;
    using StrokeShape = std::function<void(const CZynBrush&, double lineWidth, const CZynStrokeStyle*)>;
    void PaintShape(CZynGraphicsManager& manager, const FillShape& fill, const StrokeShape& stroke) const;
    BOOL DrawMarkers(CZynGraphicsManager* manager) const;

    Properties m_own;
    CZynSVGBase* m_parent = nullptr;

private:
    friend class CZynSVGGroup;

    void ReadStrokeAttributes(const CZynXmlElement& element);
    void ReadFontAttributes(const CZynXmlElement& element);
    void ParseDashArray(svg::Text text);
    void ParseDashOffset(svg::Text text);
    void SetFontSize(svg::Text text, BOOL resolvePercentage);
    void SetFontWeight(svg::Text text);
    void SetFontStyle(svg::Text text);
    void SetTextDecoration(svg::Text text);
    void SetTextAnchor(svg::Text text);
    void SetDominantBaseline(svg::Text text);
    void SetBaselineShift(svg::Text text);
    double GetOpacity(double Properties::*ofPaint) const;
    CZynSVGPaint GetCurrentColor() const;
};
