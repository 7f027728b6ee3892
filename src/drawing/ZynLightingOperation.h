#pragma once
// Pictures lit as if their alpha were the height of a surface.

#include "drawing/ZynBitmapOperation.h"

// x to the right, y downward, z towards the viewer.
struct CZynVector {
    double x = 0, y = 0, z = 0;

    constexpr CZynVector operator+(const CZynVector& other) const { return {x + other.x, y + other.y, z + other.z}; }
    constexpr CZynVector operator-(const CZynVector& other) const { return {x - other.x, y - other.y, z - other.z}; }
    constexpr double Dot(const CZynVector& other) const { return x * other.x + y * other.y + z * other.z; }
    CZynVector Normalized() const; // itself when it has no length
};

class CZynLightSource
{
public:
    explicit CZynLightSource(const CZynColor& color) : vColor{color.r, color.g, color.b} {}
    virtual ~CZynLightSource() = default;

    virtual std::unique_ptr<CZynLightSource> Clone() const = 0;
    virtual void Transform(const CZynMatrix& matrix) {}
    // The direction from a point of the surface to the light, and the colour that arrives there.
    void Evaluate(const CZynVector& point, CZynVector& light, CZynVector& color) const
    {
        light = GetVector(point);
        color = GetColor(light);
    }
    virtual CZynVector GetVector(const CZynVector& point) const = 0;
    virtual CZynVector GetColor(const CZynVector& light) const { return vColor; }

    CZynVector vColor;     // red, green, blue
    CZynVector vDirection; // of distant lights towards them, of spot lights to where they point
};

class CZynDistantLight : public CZynLightSource
{
public:
    CZynDistantLight(const CZynColor& color, double azimuthDegrees, double elevationDegrees); // degrees

    std::unique_ptr<CZynLightSource> Clone() const override { return std::make_unique<CZynDistantLight>(*this); }
    CZynVector GetVector(const CZynVector&) const override { return vDirection; }

    double dAzimuth;
    double dElevation;
};

class CZynPointLight : public CZynLightSource
{
public:
    CZynPointLight(const CZynColor& color, const CZynPoint& position);

    std::unique_ptr<CZynLightSource> Clone() const override { return std::make_unique<CZynPointLight>(*this); }
    void Transform(const CZynMatrix& matrix) override;
    CZynVector GetVector(const CZynVector& point) const override;

    CZynVector vPosition;
};

class CZynSpotLight : public CZynPointLight
{
public:
    // A cone of 180 degrees means no cone.
    CZynSpotLight(const CZynColor& color, const CZynPoint& position, const CZynPoint& pointsAt,
                  double specularExponent = 1, double limitingConeAngle = 180);

    std::unique_ptr<CZynLightSource> Clone() const override { return std::make_unique<CZynSpotLight>(*this); }
    void Transform(const CZynMatrix& matrix) override;
    CZynVector GetColor(const CZynVector& light) const override;

    CZynVector vPointsAt;
    double dSpecularExponent;
    double dLimitingConeAngle;
    double dCosCone;
};

class CZynLightingOperation : public CZynBitmapOperation
{
public:
    using CZynBitmapOperation::CZynBitmapOperation;

    void SetLight(const CZynLightSource& light, double surfaceScale, int alphaRule = 1, double kernelUnitX = 0,
                  double kernelUnitY = -1);
    void SetDiffuse(const CZynLightSource& light, double diffuseConstant, double surfaceScale, int alphaRule = 1,
                    double kernelUnitX = 0, double kernelUnitY = -1);
    void SetSpecular(const CZynLightSource& light, double specularConstant, double specularExponent,
                     double surfaceScale, int alphaRule = 1, double kernelUnitX = 0, double kernelUnitY = -1);
    void Transform(const CZynMatrix& matrix) override;
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

    std::unique_ptr<CZynLightSource> pLight;
    double dSurfaceScale = 0; // of alpha bytes
    int nAlphaRule = 1;
    double dKernelUnitX = 0;
    double dKernelUnitY = 0;
    double dConstant = 1;
    double dSpecularExponent = 1;

private:
    bool m_isSpecular = false;
};
