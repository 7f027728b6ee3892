#pragma once
// Pictures in another size, in high quality.

#include <memory>

#include "drawing/Pixels.h"

double Sinc(double x);
double BoxFilter(double x);
double TriangleFilter(double x);
double HermiteFilter(double x);
double BellFilter(double x);
double BSplineFilter(double x);
double Lanczos3Filter(double x);
double MitchellFilter(double x);

enum ResampleFilter {
    ResampleBox,
    ResampleTriangle,
    ResampleHermite,
    ResampleBell,
    ResampleBSpline,
    ResampleLanczos3,
    ResampleMitchell,
};

struct Contribution {
    int nPixel = 0;
    double dWeight = 0;
};

struct ContributionList {
    int nCount = 0;
    std::unique_ptr<Contribution[]> pEntries;
};

// For each pixel of the result, which pixels of the source make it up, and how much each of them counts.
class CZynResampleContributions
{
public:
    virtual ~CZynResampleContributions() = default;

    // Pixels beyond mirrorLength are those before it in reverse.
    void Build(int srcLength, int dstLength, int srcOffset, int mirrorLength, int filterKind);
    void Free();
    pixels::Axis ToAxis(int srcLength) const; // for the inner loops

    int m_nCount = 0;
    std::unique_ptr<ContributionList[]> m_pLists;
};

// Fits a part of one bitmap into a part of another; both have 24 or 32 bits a pixel, and the same. Sharp when it
// shrinks, smooth when it grows.
BOOL ResampleBitmap(HBITMAP targetBitmap, const RECT& targetRect, HBITMAP sourceBitmap, const RECT& sourceRect);
