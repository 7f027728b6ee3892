#pragma once
// Filters and their steps. Each step works on a fresh drawing of the filtered element; the results are put on top of
// each other.

#include "drawing/ZynBitmapOperation.h"
#include "svg/ZynSVGGroup.h"

class CZynLightSource;

using CZynSVGTransferFunction = CZynTransferFunction;

class CZynSVGFilter : public CZynSVGGroup
{
    DECLARE_DYNCREATE(CZynSVGFilter)

public:
    CZynSVGFilter() = default;
    CZynSVGFilter(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGGroup(parent, element, TRUE) {}
};

class CZynSVGFilterBase : public CZynSVGBase
{
    DECLARE_DYNAMIC(CZynSVGFilterBase)

public:
    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
    CZynRect GetBoundingRect() const override { return CZynRect(); }
    void CopyFrom(const CZynSVGBase& other) override;

    // Where the filtered element stands: in user units and in pixels.
    void SetBounds(const CZynRect& element, const CZynRect& device);
    // Moves the region to where the step's result shall be.
    virtual void AdjustRegion(CZynRect& region) const {}
    // The element itself is drawn over the results.
    virtual BOOL KeepsSourceGraphic() const { return FALSE; }
    // What turns a drawing of the region into the step's result, which stands off by the offset. Null: nothing.
    virtual std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region,
                                                              const CZynPoint& offset) const = 0;

    BOOL IsSourceAlpha() const { return m_isSourceAlpha; }
    const CZynColor& GetFloodColor() const { return m_floodColor; }

protected:
    CZynSVGFilterBase() = default;
    CZynSVGFilterBase(CZynSVGBase* parent, const CZynXmlElement& element);

    // For steps that take the element as it is drawn; its bounds have no room for the lines around shapes.
    CZynRect WithMargin(const CZynRect& region) const;
    // For steps that work where their own x, y, width and height say.
    CZynRect GetSubregion(const CZynRect& region) const;

    CZynSize m_scale{1, 1}; // from user units to pixels
    CZynColor m_floodColor{0, 0, 0};
    BOOL m_isSourceAlpha = FALSE;

private:
    std::optional<double> m_x;
    std::optional<double> m_y;
    CZynSize m_size;
    CZynPoint m_corner; // of the element in user units
};

// A step with what its attributes say.
template <class Values>
class CZynSVGFilterStep : public CZynSVGFilterBase
{
public:
    void CopyFrom(const CZynSVGBase& other) override
    {
        CZynSVGFilterBase::CopyFrom(other);
        m_said = static_cast<const CZynSVGFilterStep&>(other).m_said;
    }
    const Values& GetValues() const { return m_said; }

protected:
    using CZynSVGFilterBase::CZynSVGFilterBase;
    CZynSVGFilterStep() = default;

    Values m_said;
};

struct CZynSVGShadowValues {
    double deviation = 0;
    CZynSize offset;
};

class CZynSVGFilterGaussianBlur : public CZynSVGFilterStep<CZynSVGShadowValues>
{
    DECLARE_DYNCREATE(CZynSVGFilterGaussianBlur)

public:
    CZynSVGFilterGaussianBlur() = default;
    CZynSVGFilterGaussianBlur(CZynSVGBase* parent, const CZynXmlElement& element, double defaultDeviation = 0);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

class CZynSVGFilterDropShadow : public CZynSVGFilterGaussianBlur
{
    DECLARE_DYNCREATE(CZynSVGFilterDropShadow)

public:
    explicit CZynSVGFilterDropShadow(const CZynSVGShadowValues& values = {2, {2, 2}},
                                     const CZynColor& color = CZynColor(0, 0, 0));
    CZynSVGFilterDropShadow(CZynSVGBase* parent, const CZynXmlElement& element);
    void AdjustRegion(CZynRect& region) const override;
    BOOL KeepsSourceGraphic() const override { return TRUE; }
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

// Does something only as part of a drop shadow.
class CZynSVGFilterOffset : public CZynSVGFilterStep<CZynSize>
{
    DECLARE_DYNCREATE(CZynSVGFilterOffset)

public:
    CZynSVGFilterOffset() = default;
    CZynSVGFilterOffset(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

class CZynSVGFilterFlood : public CZynSVGFilterBase
{
    DECLARE_DYNCREATE(CZynSVGFilterFlood)

public:
    CZynSVGFilterFlood() = default;
    CZynSVGFilterFlood(CZynSVGBase* parent, const CZynXmlElement& element) : CZynSVGFilterBase(parent, element) {}
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

struct CZynSVGColorMatrixValues {
    int type = CZynColorMatrixOperation::Matrix;
    std::array<double, 20> values{};
};

class CZynSVGFilterColorMatrix : public CZynSVGFilterStep<CZynSVGColorMatrixValues>
{
    DECLARE_DYNCREATE(CZynSVGFilterColorMatrix)

public:
    CZynSVGFilterColorMatrix() = default;
    CZynSVGFilterColorMatrix(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

// The functions of red, green, blue and alpha.
class CZynSVGFilterComponentTransfer : public CZynSVGFilterStep<std::array<CZynSVGTransferFunction, 4>>
{
    DECLARE_DYNCREATE(CZynSVGFilterComponentTransfer)

public:
    CZynSVGFilterComponentTransfer() = default;
    CZynSVGFilterComponentTransfer(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;

private:
    static void ReadFunction(const CZynXmlElement& element, CZynSVGTransferFunction& function);
};

struct CZynSVGKernelValues {
    int orderX = 3;
    int orderY = 3;
    std::vector<double> cells; // row after row
    double divisor = 0;        // 0: the sum of the cells
    double bias = 0;
    int targetX = -1; // the cell that lies on the pixel; -1: the middle
    int targetY = -1;
    BOOL preserveAlpha = FALSE;
};

class CZynSVGFilterConvolveMatrix : public CZynSVGFilterStep<CZynSVGKernelValues>
{
    DECLARE_DYNCREATE(CZynSVGFilterConvolveMatrix)

public:
    CZynSVGFilterConvolveMatrix() = default;
    CZynSVGFilterConvolveMatrix(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

struct CZynSVGLightingValues {
    std::shared_ptr<const CZynLightSource> light; // null: there is nothing to see
    double surfaceScale = 1;
    double constant = 1;
    double exponent = 1;
};

class CZynSVGFilterLighting : public CZynSVGFilterStep<CZynSVGLightingValues>
{
    DECLARE_DYNAMIC(CZynSVGFilterLighting)

protected:
    CZynSVGFilterLighting() = default;
    CZynSVGFilterLighting(CZynSVGBase* parent, const CZynXmlElement& element);

private:
    std::shared_ptr<const CZynLightSource> ReadLight(const CZynXmlElement& element, const CZynColor& color) const;
};

class CZynSVGFilterDiffuseLighting : public CZynSVGFilterLighting
{
    DECLARE_DYNCREATE(CZynSVGFilterDiffuseLighting)

public:
    CZynSVGFilterDiffuseLighting() = default;
    CZynSVGFilterDiffuseLighting(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};

class CZynSVGFilterSpecularLighting : public CZynSVGFilterLighting
{
    DECLARE_DYNCREATE(CZynSVGFilterSpecularLighting)

public:
    CZynSVGFilterSpecularLighting() = default;
    CZynSVGFilterSpecularLighting(CZynSVGBase* parent, const CZynXmlElement& element);
    std::unique_ptr<CZynBitmapOperation> CreateEffect(const CZynRect& region, const CZynPoint& offset) const override;
};
