/*
 * Declares a common base for gradients, which keeps what was read apart from the finished brush,
 * and the linear and radial classes, which differ in the places they read and how they set the
 * brush from them. Other elements take the result through GetGradientPaint.
 */
#pragma once
// Gradients that fills and strokes refer to.

#include "svg/ZynSVGBase.h"

class CZynSVGGradient : public CZynSVGBase
{
    DECLARE_DYNAMIC(CZynSVGGradient)

public:
    // Complete once the references of the picture are resolved.
    const CZynSVGPaint& GetGradientPaint() const { return m_paint; }

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    void ResolveReferences() override;
    // A gradient paints nothing where it stands, and its empty rectangle adds nothing to the
    // bounds of a group.
    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
    CZynRect GetBoundingRect() const override { return CZynRect(); }
    void Recolor(CZynSVGRecoloring& recoloring) override;

protected:
    struct Coordinate {
        double value = 0;
        BOOL isPercent = FALSE;

        bool operator==(const Coordinate&) const = default;
    };
    // The radial names reuse the linear slots, so CenterX equals X1, Radius is 4 and PlaceCount is
    // 5. A slot has a meaning only together with the class that read it.
    enum Place { X1, Y1, X2, Y2, CenterX = X1, CenterY, FocusX, FocusY, Radius, PlaceCount };

    // What a gradient says. The rest comes from the one that it refers to.
    struct Description {
        std::vector<CZynGradientStop> stops;
        std::vector<CZynMatrix> transforms;
        // Unset is not the same as FALSE: a value that was said stays, an unset one may be
        // inherited.
        std::optional<BOOL> isUserSpace;
        std::optional<int> spread;
        std::optional<Coordinate> places[PlaceCount];

        bool operator==(const Description&) const = default;
    };

    CZynSVGGradient() = default;
    CZynSVGGradient(CZynSVGBase* parent, const CZynXmlElement& element);

    void ReadPlace(const CZynXmlElement& element, LPCTSTR name, Place place);
    // Gets the description with inherited values filled in; what is still unset has to be given
    // its default here.
    virtual void UpdateBrush(const Description& all) = 0;

    CZynSVGPaint m_paint;

private:
    void ReadStops(const CZynXmlElement& element);
    Description Complete() const;

    // Stays as it was read, because gradients that refer to this one look here and not at the
    // finished paint.
    Description m_said;
    CString m_href;
};

class CZynSVGLinearGradient : public CZynSVGGradient
{
    DECLARE_DYNCREATE(CZynSVGLinearGradient)

public:
    CZynSVGLinearGradient() = default;
    CZynSVGLinearGradient(CZynSVGBase* parent, const CZynXmlElement& element);

private:
    void UpdateBrush(const Description& all) override;
};

class CZynSVGRadialGradient : public CZynSVGGradient
{
    DECLARE_DYNCREATE(CZynSVGRadialGradient)

public:
    CZynSVGRadialGradient() = default;
    CZynSVGRadialGradient(CZynSVGBase* parent, const CZynXmlElement& element);

private:
    void UpdateBrush(const Description& all) override;
};
