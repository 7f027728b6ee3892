/*
 * Computes a lit picture from the alpha of another one, taken as the heights of a surface.
 * SetDiffuse or SetSpecular stores a clone of the light and the constants, Transform then moves
 * that clone into the coordinates of the result, and Apply works out a normal for each pixel, asks
 * the light for direction and colour there and writes the product. Transform does nothing before a
 * light is set, and it changes the clone in place, so a second call adds to the first until a new
 * light is set.
 */
#include "drawing/ZynLightingOperation.h"

#include <algorithm>
#include <cmath>

#include "drawing/Pixels.h"
#include "drawing/ZynConvolveOperation.h"

using pixels::ToByte;

namespace
{

constexpr double Radians = 0.017453292519943295;

CZynVector ToVector(const CZynPoint& point)
{
    return {point.x, point.y, point.z};
}

void TransformVector(CZynVector& vector, const CZynMatrix& matrix)
{
    // Both are read before vector.x is overwritten, since the new y needs the old x.
    double x = vector.x, y = vector.y;
    vector.x = matrix.m11 * x + matrix.m21 * y + matrix.dx;
    vector.y = matrix.m12 * x + matrix.m22 * y + matrix.dy;
    // The height grows with the picture, wherever that lies.
    vector.z *= std::sqrt(std::abs(matrix.m11 * matrix.m22 - matrix.m12 * matrix.m21));
}

// How steeply the surface rises along a line of three heights, of which the ends may be missing.
struct Slope {
    int before, after; // the neighbours' places
    double factor;
};

// At an edge only one step can be measured instead of two, and the factor 2 makes up for it. With
// heights 0, 100, 200 in a row the middle pixel gives 200 - 0 = 200, the first (100 - 0) * 2 = 200
// as well. At least two places are needed, which Apply checks.
Slope SlopeAt(int place, int length)
{
    bool isFirst = place == 0, isLast = place == length - 1;
    return {isFirst ? 0 : place - 1, isLast ? place : place + 1, isFirst || isLast ? 2.0 : 1.0};
}

}

CZynVector CZynVector::Normalized() const
{
    double length = std::sqrt(Dot(*this));
    return length == 0 ? *this : CZynVector{x / length, y / length, z / length};
}

CZynDistantLight::CZynDistantLight(const CZynColor& color, double azimuthDegrees, double elevationDegrees)
    : CZynLightSource(color), dAzimuth(azimuthDegrees), dElevation(elevationDegrees)
{
    // An elevation of 90 degrees gives about (0, 0, 1), light from straight above the picture. At
    // elevation 0, azimuth 0 points to the right and 90 downward.
    double azimuth = azimuthDegrees * Radians, elevation = elevationDegrees * Radians;
    vDirection = {std::cos(elevation) * std::cos(azimuth), std::cos(elevation) * std::sin(azimuth),
                  std::sin(elevation)};
}

CZynPointLight::CZynPointLight(const CZynColor& color, const CZynPoint& position)
    : CZynLightSource(color), vPosition(ToVector(position))
{
}

void CZynPointLight::Transform(const CZynMatrix& matrix)
{
    TransformVector(vPosition, matrix);
}

CZynVector CZynPointLight::GetVector(const CZynVector& point) const
{
    return (vPosition - point).Normalized();
}

CZynSpotLight::CZynSpotLight(const CZynColor& color, const CZynPoint& position, const CZynPoint& pointsAt,
                             double specularExponent, double limitingConeAngle)
    : CZynPointLight(color, position), vPointsAt(ToVector(pointsAt)),
      dSpecularExponent(std::clamp(specularExponent, 1.0, 128.0)), dLimitingConeAngle(std::fmod(limitingConeAngle, 360))
{
    // Brings the angle into 0 to 360, then limits it to 90 unless it is exactly 180, which
    // GetColor takes as no cone: -30 becomes 330 and then 90, 540 becomes 180.
    if (this->dLimitingConeAngle < 0)
        this->dLimitingConeAngle += 360;
    if (this->dLimitingConeAngle != 180)
        this->dLimitingConeAngle = std::clamp(this->dLimitingConeAngle, 0.0, 90.0);
    dCosCone = std::cos(this->dLimitingConeAngle * Radians);
    vDirection = (vPointsAt - vPosition).Normalized();
}

void CZynSpotLight::Transform(const CZynMatrix& matrix)
{
    CZynPointLight::Transform(matrix);
    TransformVector(vPointsAt, matrix);
    // Has to follow both moves, as the direction depends on the new position and the new target.
    vDirection = (vPointsAt - vPosition).Normalized();
}

CZynVector CZynSpotLight::GetColor(const CZynVector& light) const
{
    if (dLimitingConeAngle == 180)
        return vColor;
    // The light vector runs from the surface to the light and vDirection the other way, so the
    // negated product is the cosine of the angle off the axis. With a cone of 60 degrees dCosCone
    // is 0.5; at 0.75 along and an exponent of 1 the factor is 0.75 * (1 - 0.25 / 0.5) = 0.375.
    double along = -light.Dot(vDirection);
    if (dCosCone <= 0 || dCosCone >= along)
        return {};
    // Fades out towards the edge of the cone.
    double factor = std::pow(along, dSpecularExponent) * (1 - (1 - along) / (1 - dCosCone));
    return {vColor.x * factor, vColor.y * factor, vColor.z * factor};
}

void CZynLightingOperation::SetLight(const CZynLightSource& light, double surfaceScale, int alphaRule,
                                     double kernelUnitX, double kernelUnitY)
{
    pLight = light.Clone();
    // Divided by 255 because heights are read as alpha bytes: a scale of 5 makes full alpha 5
    // units high. Negative scales become flat, and 255 is the most that has an effect.
    this->dSurfaceScale = std::clamp(surfaceScale / 255, 0.0, 1.0);
    this->nAlphaRule = alphaRule;
    this->dKernelUnitX = kernelUnitX;
    this->dKernelUnitY = kernelUnitY == -1 ? kernelUnitX : kernelUnitY;
    UpdateRegion();
}

void CZynLightingOperation::SetDiffuse(const CZynLightSource& light, double diffuseConstant, double surfaceScale,
                                       int alphaRule, double kernelUnitX, double kernelUnitY)
{
    SetLight(light, surfaceScale, alphaRule, kernelUnitX, kernelUnitY);
    dConstant = std::max(diffuseConstant, 0.0);
    m_isSpecular = false;
}

void CZynLightingOperation::SetSpecular(const CZynLightSource& light, double specularConstant, double specularExponent,
                                        double surfaceScale, int alphaRule, double kernelUnitX, double kernelUnitY)
{
    SetLight(light, surfaceScale, alphaRule, kernelUnitX, kernelUnitY);
    dConstant = std::max(specularConstant, 0.0);
    this->dSpecularExponent = std::clamp(specularExponent, 1.0, 128.0);
    m_isSpecular = true;
}

void CZynLightingOperation::Transform(const CZynMatrix& matrix)
{
    if (!pLight)
        return;
    CZynMatrix placed = matrix;
    if (placed.IsEmpty())
        placed.SetIdentity();
    placed.dx -= rcResult.left;
    placed.dy -= rcResult.top;
    pLight->Transform(placed);
}

HBITMAP CZynLightingOperation::Apply(HBITMAP source, BOOL topDown)
{
    HBITMAP smoothed = nullptr;
    // Smooths the heights first when both kernel units are positive. The black of the shadow
    // doesn't matter, since only the alpha of the blurred picture is read.
    if (dKernelUnitX > 0 && dKernelUnitY > 0) {
        CZynGaussianBlurOperation blur(rcSource, ptOffset);
        blur.SetDropShadow(dKernelUnitX, CZynColor(0, 0, 0, 1), dKernelUnitY);
        smoothed = blur.Process(source, topDown);
    }
    Frame frame = Begin(smoothed ? smoothed : source, topDown);
    const CRect& region = frame.region;
    int width = region.Width(), height = region.Height();
    // A slope takes two pixels each way, so a smaller region, like a missing light, gives null
    // instead of a picture.
    if (frame.hResult && (!pLight || width < 2 || height < 2)) {
        DeleteObject(frame.hResult);
        frame.hResult = nullptr;
    }

    auto heightAt = [&](int x, int y) { return int(frame.source.Row(region.top + y)[(region.left + x) * 4 + 3]); };
    for (int y = 0; frame.hResult && y < height; ++y) {
        BYTE* to = frame.result.Row(region.top + y) + region.left * 4;
        const Slope down = SlopeAt(y, height);
        for (int x = 0; x < width; ++x, to += 4) {
            // The slope across is averaged over the neighbouring rows, the own one counting twice, and the same the
            // other way round.
            const Slope across = SlopeAt(x, width);
            int sumX = 0, sumY = 0, weightX = 0, weightY = 0;
            for (int row = down.before; row <= down.after; ++row) {
                int weight = row == y ? 2 : 1;
                sumX += weight * (heightAt(across.after, row) - heightAt(across.before, row));
                weightX += weight;
            }
            for (int column = across.before; column <= across.after; ++column) {
                int weight = column == x ? 2 : 1;
                sumY += weight * (heightAt(column, down.after) - heightAt(column, down.before));
                weightY += weight;
            }
            CZynVector normal{-dSurfaceScale * across.factor * sumX / weightX,
                              -dSurfaceScale * down.factor * sumY / weightY, 1};
            normal = normal.Normalized();

            CZynVector light, color;
            pLight->Evaluate({double(region.left + x), double(region.top + y), dSurfaceScale * heightAt(x, y)}, light,
                             color);
            double strength = 0;
            if (m_isSpecular) {
                // The viewer is taken to look straight down the z axis, wherever the pixel lies;
                // the highlight is strongest where the normal lies halfway between viewer and
                // light.
                CZynVector half = (light + CZynVector{0, 0, 1}).Normalized();
                strength = dConstant * std::pow(normal.Dot(half), dSpecularExponent);
            } else {
                strength = dConstant * normal.Dot(light);
            }
            strength = std::min(strength, 1.0) * 255;
            to[0] = ToByte(color.z * strength);
            to[1] = ToByte(color.y * strength);
            to[2] = ToByte(color.x * strength);
            // Masked pixels get their brightest channel as alpha, so black turns fully
            // transparent. Specular light does this unless the rule is 2, diffuse light only for
            // rule 3; otherwise the result is opaque.
            bool isMasked = m_isSpecular ? nAlphaRule != 2 : nAlphaRule == 3;
            to[3] = isMasked ? std::max({to[0], to[1], to[2]}) : 255;
        }
    }
    if (smoothed)
        DeleteObject(smoothed);
    return frame.hResult;
}
