#pragma once
// Operations that weigh each pixel's neighbours: convolution, blur and drop shadow.

#include "drawing/ZynBitmapOperation.h"

class CZynConvolveOperation : public CZynBitmapOperation
{
public:
    // What lies beyond the picture's edge.
    enum EdgeMode { EdgeDuplicate, EdgeWrap, EdgeMirror };

    using CZynBitmapOperation::CZynBitmapOperation;

    // The values stand row after row; orderY -1 means orderX, a target of -1 the middle.
    void SetKernel(const double* values, int orderX, int orderY = -1, double divisor = 0, double bias = 0,
                   int targetX = -1, int targetY = -1, BOOL preserveAlpha = FALSE);
    CZynRect GetExtents() const override;
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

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

    // In pixels; sigmaY -1 means sigmaX.
    void SetStdDeviation(double sigmaX, double sigmaY = -1);
    // The blurred shape of the source in one colour.
    void SetDropShadow(double sigmaX, const CZynColor& color, double sigmaY = -1);
    CZynRect GetExtents() const override;
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

    BOOL bSeparable = FALSE;

private:
    double m_sigmaX = 0;
    double m_sigmaY = 0;
};

// For each place of a line and of the kernel laid on it, which pixel counts.
class CZynEdgeIndexTable
{
public:
    void Build(int count, int order, int edgeMode, int targetIndex);
    int operator[](int index) const { return m_indices[size_t(index)]; }
    const int* Data() const { return m_indices.data(); }
    int Size() const { return int(m_indices.size()); }

    int nOrder = 0;
    int nTarget = -1;

private:
    std::vector<int> m_indices;
};
