#pragma once
// Tables of doubles, and those that weigh a pixel's neighbours.

#include <vector>

#include "platform/platform.h"

class CZynDoubleMatrix
{
public:
    CZynDoubleMatrix() = default;
    virtual ~CZynDoubleMatrix() = default;

    BOOL IsEmpty() const { return ppRows.empty(); }
    void SetSize(int rows, int cols); // nothing for sizes below 1
    int SetIdentity();                // returns the length of the diagonal
    void Fill(double value);
    void CopyRows(const double* const* rows);
    void CopyFlat(const double* values); // row after row
    void SetFromRows(const double* const* rows, int rowCount, int colCount);
    void SetFromFlat(const double* values, int rowCount, int colCount);
    void Scale(double factor);
    void Add(const CZynDoubleMatrix& other);
    void Assign(const CZynDoubleMatrix& other) { *this = other; }
    void Free();

    int nRows = 0;
    int nCols = 0;
    std::vector<std::vector<double>> ppRows;
};

// The weighted sum is divided by the divisor; 0 stands for the sum of the weights.
class CZynConvolutionKernel : public CZynDoubleMatrix
{
public:
    virtual void Clear();
    virtual void SetMatrix(int cols, int rows, const double* values, double divisor = 0);
    virtual void SetSquare(int order, const double* values, double divisor = 0);
    virtual double Sum() const; // 1 instead of 0

    double dDivisor = 1;
};

int KernelSize(double sigma, BOOL threeSigma);
double Gauss1D(double x, double sigma);
double Gauss2D(double x, double y, double sigmaX, double sigmaY);

class CZynGaussianKernel : public CZynConvolutionKernel
{
public:
    enum Normalize { Keep, DivideBySum, SubtractMean };

    void SetMatrix(int, int, const double*, double) override {} // its values are computed
    void SetSquare(int, const double*, double) override {}
    // A size of 0 is chosen to fit the deviation.
    void Generate(double sigmaX, double sigmaY) { Generate(0, 0, sigmaX, sigmaY); }
    void Generate(int cols, int rows, double sigmaX, double sigmaY);

    int nNormalize = Keep;
    BOOL bThreeSigma = FALSE;
};
