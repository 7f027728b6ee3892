#pragma once
// Operations that make a new picture out of another: the steps of filters, shadows and glows. Pixels are 32 bits,
// premultiplied.

#include <memory>
#include <vector>

#include "drawing/ZynDibBits.h"
#include "drawing/ZynDoubleMatrix.h"
#include "graphics/ZynColor.h"
#include "graphics/ZynMatrix.h"
#include "graphics/ZynRect.h"

class CZynBitmapOperation
{
public:
    enum Mode { Normal, AlphaOnly };
    // What becomes of the result's alpha.
    enum Combine { CombineNone, CombineSourceAlpha, CombineMultiply, CombineUnion };

    CZynBitmapOperation(const CZynRect& sourceRect = {}, const CZynPoint& offsetPoint = {});
    virtual ~CZynBitmapOperation() = default;
    CZynBitmapOperation(const CZynBitmapOperation&) = delete;
    CZynBitmapOperation& operator=(const CZynBitmapOperation&) = delete;

    virtual BOOL IsValidSource(HBITMAP bitmap) const; // 32 bits a pixel, and the bits are known
    // How far the result reaches beyond the source, on each side.
    virtual CZynRect GetExtents() const { return {}; }
    virtual void Transform(const CZynMatrix& matrix) {}
    virtual HBITMAP Apply(HBITMAP source, BOOL topDown);

    // The caller owns the result; null when nothing could be made.
    HBITMAP Process(HBITMAP source, BOOL topDown);
    void SetColor(const CZynColor& color);
    CZynColor GetColor(BOOL scaleRgb, BOOL scaleAlpha) const; // channels up to 255 where scaled
    void UpdateRegion();
    void CombineWithSource(HBITMAP sourceBitmap, HBITMAP resultHandle, BOOL topDown) const;

    int nMode = Normal;
    CZynRect rcSource; // in drawing units
    CZynPoint ptOffset;
    CZynRect rcResult;  // the source's place after the offset, grown by the extents
    CZynPoint ptCentre; // moves the source into the middle of the result
    CRect rcPixels;     // what is worked on; empty: everything
    CZynColor clr{0, 0, 0, 1};
    int nCombine = CombineNone;
    std::unique_ptr<CObject> pOwned;

protected:
    // What every operation starts with: the source, a new empty bitmap beside it, and the part to work on.
    struct Frame {
        CZynDibBits source;
        CZynDibBits result;
        CRect region;
        HBITMAP hResult = nullptr; // null: there is nothing to do
    };
    Frame Begin(HBITMAP source, BOOL topDown) const;
    CRect Region(const CZynDibBits& bits) const;
    // The operation's colour with an alpha up to 255.
    void WriteAlphaOnly(BYTE* pixel, double alpha) const;
};

class CZynFloodOperation : public CZynBitmapOperation
{
public:
    using CZynBitmapOperation::CZynBitmapOperation;

    void SetColor(const CZynColor& color); // its alpha is the opacity
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

private:
    CZynColor m_color{0, 0, 0, 1};
};

class CZynColorMatrixOperation : public CZynBitmapOperation
{
public:
    enum Type { Matrix, Saturate, HueRotate, LuminanceToAlpha };

    using CZynBitmapOperation::CZynBitmapOperation;

    // Matrix takes 20 values, Saturate and HueRotate one.
    void SetType(int type, const double* values = nullptr);
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

    // Rows for red, green, blue and alpha; columns for the same and an offset up to 255.
    CZynDoubleMatrix matrix;
};

struct CZynTransferFunction {
    enum Type { Identity, Table, Discrete, Linear, Gamma };

    void BuildTable(BYTE table[256]) const;

    int nType = Identity;
    // Table and Discrete: the values; Linear: slope, intercept; Gamma: amplitude, exponent, offset.
    std::vector<double> values;
};

class CZynComponentTransferOperation : public CZynBitmapOperation
{
public:
    using CZynBitmapOperation::CZynBitmapOperation;

    void SetFunctions(const CZynTransferFunction& red, const CZynTransferFunction& green,
                      const CZynTransferFunction& blue, const CZynTransferFunction& alpha);
    HBITMAP Apply(HBITMAP source, BOOL topDown) override;

private:
    BYTE m_tables[4][256]{}; // red, green, blue, alpha
};
