/*
 * Keeps a table of doubles and computes the weights of convolution kernels in it. SetMatrix takes
 * ready weights, while Generate picks a size from the deviation, samples a Gaussian in every cell
 * and then normalizes; both settle the divisor last, once the weights are known. The copying
 * methods read nCols values for a row, so nRows, nCols and ppRows have to change together, as they
 * do in SetSize and Free.
 */
#include "drawing/ZynDoubleMatrix.h"

#include <algorithm>
#include <cmath>

void CZynDoubleMatrix::SetSize(int rows, int cols)
{
    // A refused size leaves the former table and its values in place.
    if (rows <= 0 || cols <= 0)
        return;
    nRows = rows;
    nCols = cols;
    ppRows.assign(size_t(rows), std::vector<double>(size_t(cols)));
}

int CZynDoubleMatrix::SetIdentity()
{
    Fill(0);
    int length = IsEmpty() ? 0 : std::min(nRows, nCols);
    for (int i = 0; i < length; ++i)
        ppRows[size_t(i)][size_t(i)] = 1;
    return length;
}

void CZynDoubleMatrix::Fill(double value)
{
    for (auto& row : ppRows)
        std::fill(row.begin(), row.end(), value);
}

void CZynDoubleMatrix::CopyRows(const double* const* rows)
{
    // A null row is passed over and keeps its values, which are zeros straight after SetSize.
    for (size_t i = 0; rows && i < ppRows.size(); ++i)
        if (rows[i])
            std::copy_n(rows[i], nCols, ppRows[i].begin());
}

void CZynDoubleMatrix::CopyFlat(const double* values)
{
    for (size_t i = 0; values && i < ppRows.size(); ++i)
        std::copy_n(values + i * size_t(nCols), nCols, ppRows[i].begin());
}

void CZynDoubleMatrix::SetFromRows(const double* const* rows, int rowCount, int colCount)
{
    SetSize(rowCount, colCount);
    CopyRows(rows);
}

void CZynDoubleMatrix::SetFromFlat(const double* values, int rowCount, int colCount)
{
    SetSize(rowCount, colCount);
    CopyFlat(values);
}

void CZynDoubleMatrix::Scale(double factor)
{
    for (auto& row : ppRows)
        for (double& value : row)
            value *= factor;
}

void CZynDoubleMatrix::Add(const CZynDoubleMatrix& other)
{
    // Tables of different shape are not added, not even where they overlap.
    if (nRows != other.nRows || nCols != other.nCols)
        return;
    for (size_t i = 0; i < ppRows.size(); ++i)
        for (size_t j = 0; j < ppRows[i].size(); ++j)
            ppRows[i][j] += other.ppRows[i][j];
}

void CZynDoubleMatrix::Free()
{
    ppRows.clear();
    nRows = nCols = 0;
}

void CZynConvolutionKernel::Clear()
{
    Free();
    dDivisor = 1;
}

void CZynConvolutionKernel::SetMatrix(int cols, int rows, const double* values, double divisor)
{
    // Clearing first means that an order of 0 ends as an empty kernel with divisor 1.
    Clear();
    if (cols == 0 || rows == 0)
        return;
    SetFromFlat(values, rows, cols);
    // Weights 1, 2, 1 give a divisor of 4. Weights 1, -2, 1 add up to 0, for which Sum returns 1,
    // so the derived divisor is never 0.
    this->dDivisor = divisor == 0 ? Sum() : divisor;
}

void CZynConvolutionKernel::SetSquare(int order, const double* values, double divisor)
{
    SetMatrix(order, order, values, divisor);
}

double CZynConvolutionKernel::Sum() const
{
    double sum = 0;
    for (const auto& row : ppRows)
        for (double value : row)
            sum += value;
    return sum == 0 ? 1 : sum;
}

int KernelSize(double sigma, BOOL threeSigma)
{
    if (sigma == 0)
        return 1;
    // The radius is rounded to the nearest whole number: a sigma of 2 gives 4 and a size of 9, or
    // 6 and 13 with threeSigma. A sigma of 0.2 gives radius 0, which the minimum lifts to a size
    // of 3.
    int radius = int(std::floor(sigma * (threeSigma ? 3 : 2.150537634408602) + 0.5));
    return std::max(2 * radius + 1, 3);
}

double Gauss1D(double x, double sigma)
{
    // The normal density, whose factor is 1 / sqrt(2 * pi). It divides by sigma, so sigma must not
    // be 0.
    return std::exp(-x * x / (2 * sigma * sigma)) * 0.3989422804014327 / sigma;
}

double Gauss2D(double x, double y, double sigmaX, double sigmaY)
{
    double exponent = (x * x / (sigmaX * sigmaX) + y * y / (sigmaY * sigmaY)) / 2;
    return std::exp(-exponent) * 0.15915494309189535 / (sigmaX * sigmaY);
}

void CZynGaussianKernel::Generate(int cols, int rows, double sigmaX, double sigmaY)
{
    Clear();
    // A deviation of 0 makes the chosen size 1, which later selects the one-dimensional formula
    // along the other axis and so avoids dividing by that 0.
    cols = cols ? cols : KernelSize(sigmaX, bThreeSigma);
    rows = rows ? rows : KernelSize(sigmaY, bThreeSigma);
    if (sigmaX == 0 && sigmaY == 0)
        return;
    // An odd size has a middle cell for offset 0: 4 columns become 5, with x from -2 to 2.
    cols += cols % 2 == 0;
    rows += rows % 2 == 0;
    SetSize(rows, cols);
    double sum = 0;
    for (int i = 0; i < rows; ++i)
        for (int j = 0; j < cols; ++j) {
            double x = j - cols / 2, y = i - rows / 2;
            double value = cols == 1   ? Gauss1D(y, sigmaY)
                           : rows == 1 ? Gauss1D(x, sigmaX)
                                       : Gauss2D(x, y, sigmaX, sigmaY);
            ppRows[size_t(i)][size_t(j)] = value;
            sum += value;
        }
    // DivideBySum scales the weights to a total of 1 and leaves a sign to the divisor.
    // SubtractMean makes them add up to 0, so an even area yields nothing. Otherwise the weights
    // stay as sampled and the divisor carries their sum.
    if (nNormalize == DivideBySum && sum != 0) {
        Scale(1 / std::abs(sum));
        dDivisor = sum > 0 ? 1 : -1;
    } else if (nNormalize == SubtractMean) {
        for (auto& row : ppRows)
            for (double& value : row)
                value -= sum / (rows * cols);
        dDivisor = 1;
    } else {
        dDivisor = sum != 0 ? sum : Sum();
    }
}
