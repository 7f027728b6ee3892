#pragma once
// Groups with coordinates of their own.

#include "svg/ZynSVGGroup.h"

class CZynSVGViewBox : public CZynSVGGroup
{
    DECLARE_DYNCREATE(CZynSVGViewBox)

public:
    CZynSVGViewBox() = default;
    CZynSVGViewBox(CZynSVGBase* parent, const CZynXmlElement& element);

    void ReadViewBox(const CZynXmlElement& element, BOOL applyStyleSheet);

    double GetWidth() const { return m_size.cx; } // 0: not given
    double GetHeight() const { return m_size.cy; }
    const CZynSize& GetViewBoxScale() const { return m_viewBoxScale; } // from the view box to the size
    const CZynPoint& GetPosition() const { return m_own.position; }
    void SetPosition(const CZynPoint& position) { m_own.position = position; }
    const CString& GetSourceText() const { return m_sourceText; }

    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;
    BOOL ResolvePercentage(double& value, Axis axis, BOOL isSize) const override;
    BOOL Draw(CZynGraphicsManager* manager) override;
    CZynRect GetBoundingRect() const override;
    CZynRect GetPaintedRect(CZynGraphicsManager& manager) const override;
    CZynRect GetViewBoxRect() const override { return m_viewBox; }
    BOOL IsPreserveAspectRatio() const override { return m_keepsAspectRatio; }
    virtual double GetScaleX() const { return 1; }
    virtual double GetScaleY() const { return 1; }

    BOOL m_isMirrored = FALSE; // left to right

protected:
    void SetSize(const CZynSize& size);

private:
    // Twice the middle between left and right, about which the picture is mirrored; none without any size.
    std::optional<double> GetMirrorSum() const;

    CZynRect m_viewBox; // all zero: none
    BOOL m_keepsAspectRatio = FALSE;
    CZynSize m_size;
    CZynSize m_viewBoxScale{1, 1};
    CString m_sourceText;
};

// Only drawn through the copies that "use" elements make of it.
class CZynSVGSymbol : public CZynSVGViewBox
{
    DECLARE_DYNCREATE(CZynSVGSymbol)

public:
    using CZynSVGViewBox::CZynSVGViewBox;

    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
};

// Drawn at the ends of lines.
class CZynSVGMarker : public CZynSVGViewBox
{
    DECLARE_DYNCREATE(CZynSVGMarker)

public:
    CZynSVGMarker() = default;
    CZynSVGMarker(CZynSVGBase* parent, const CZynXmlElement& element);

    BOOL Draw(CZynGraphicsManager*) override { return TRUE; }
    BOOL DrawAt(CZynGraphicsManager* manager, const CZynPoint& point, double angle);
    void CopyFrom(const CZynSVGBase& other) override;
    BOOL IsEqual(const CZynSVGBase& other) const override;

private:
    CZynPoint m_reference; // stands on the line's end
    BOOL m_isBeingDrawn = FALSE;
};
