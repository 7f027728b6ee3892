#pragma once
// Operations that weigh each pixel's neighbours: convolution, blur and drop shadow.

#include "drawing/ZynBitmapOperation.h"

class CZynConvolveOperation : public CZynBitmapOperation
{
public:
    // What lies beyond the picture's edge.
    enum EdgeMode { EdgeDuplicate, EdgeWrap, EdgeMirror };

    using CZynBitmapOperation::CZynBitmapOperation;

    // The values stand row after row; nOrderY -1 means nOrderX, a target of -1 the middle.
    void SetKernel(const double* pValues, int nOrderX, int nOrderY = -1, double dDivisor = 0, double dBias = 0,
                   int nTargetX = -1, int nTargetY = -1, BOOL bPreserveAlpha = FALSE);
    CZynRect GetExtents() const override;
    HBITMAP Apply(HBITMAP hSource, BOOL bTopDown) override;

    CZynConvolutionKernel kernel;
    double dBias = 0;
    int nEdgeMode = EdgeDuplicate;
    int nTargetX = -1;
    int nTargetY = -1;
};

class CZynGaussianBlurOperation : public CZynConvolveOperation
{
public:
    using CZynConvolveOperation::CZynConvolveOperation;

    // In pixels; dSigmaY -1 means dSigmaX.
    void SetStdDeviation(double dSigmaX, double dSigmaY = -1);
    // The blurred shape of the source in one colour.
    void SetDropShadow(double dSigmaX, const CZynColor& color, double dSigmaY = -1);
    CZynRect GetExtents() const override;
    HBITMAP Apply(HBITMAP hSource, BOOL bTopDown) override;

    BOOL bSeparable = FALSE;

private:
    double m_sigmaX = 0;
    double m_sigmaY = 0;
};

// For each place of a line and of the kernel laid on it, which pixel counts.
class CZynEdgeIndexTable
{
public:
    void Build(int nCount, int nOrder, int nEdgeMode, int nTarget);
    int operator[](int index) const { return m_indices[size_t(index)]; }
    const int* Data() const { return m_indices.data(); }
    int Size() const { return int(m_indices.size()); }

    int nOrder = 0;
    int nTarget = -1;

private:
    std::vector<int> m_indices;
};
