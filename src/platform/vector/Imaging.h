#pragma once
// The imaging component's interfaces, as far as the library calls them: PNG, BMP, JPEG, GIF and ICO in,
// 32-bit pixels out.

#include "platform/base/Types.h"
#include "platform/com/Unknown.h"

using WICPixelFormatGUID = GUID;
using REFWICPixelFormatGUID = const GUID&;

extern const GUID GUID_WICPixelFormat32bppPBGRA; // premultiplied
extern const GUID GUID_WICPixelFormat32bppBGRA;
extern const GUID GUID_WICPixelFormat32bppBGR;

enum WICBitmapCreateCacheOption { WICBitmapNoCache, WICBitmapCacheOnDemand, WICBitmapCacheOnLoad };
enum WICDecodeOptions { WICDecodeMetadataCacheOnDemand, WICDecodeMetadataCacheOnLoad };
enum WICBitmapAlphaChannelOption { WICBitmapUseAlpha, WICBitmapUsePremultipliedAlpha, WICBitmapIgnoreAlpha };
enum WICBitmapInterpolationMode {
    WICBitmapInterpolationModeNearestNeighbor,
    WICBitmapInterpolationModeLinear,
    WICBitmapInterpolationModeCubic,
    WICBitmapInterpolationModeFant
};
enum WICBitmapDitherType { WICBitmapDitherTypeNone };
enum WICBitmapPaletteType { WICBitmapPaletteTypeCustom };

struct WICRect {
    INT X, Y, Width, Height;
};

struct IWICPalette;

struct IWICBitmapSource : IUnknown {
    virtual HRESULT GetSize(UINT* width, UINT* height) = 0;
    virtual HRESULT GetPixelFormat(WICPixelFormatGUID* pixelFormat) = 0;
    virtual HRESULT GetResolution(double* dpiX, double* dpiY) = 0;
    // A null rectangle means the whole picture. The rows arrive from top to bottom.
    virtual HRESULT CopyPixels(const WICRect* rect, UINT stride, UINT bufferSize, BYTE* buffer) = 0;
};

struct IWICBitmap : IWICBitmapSource {
};

struct IWICBitmapFrameDecode : IWICBitmapSource {
};

struct IWICBitmapDecoder : IUnknown {
    virtual HRESULT GetFrameCount(UINT* count) = 0;
    virtual HRESULT GetFrame(UINT index, IWICBitmapFrameDecode** frame) = 0;
};

struct IWICBitmapScaler : IWICBitmapSource {
    virtual HRESULT Initialize(IWICBitmapSource* source, UINT width, UINT height, WICBitmapInterpolationMode mode) = 0;
};

struct IWICFormatConverter : IWICBitmapSource {
    virtual HRESULT Initialize(IWICBitmapSource* source, REFWICPixelFormatGUID dstFormat, WICBitmapDitherType dither,
                               IWICPalette* palette, double alphaThresholdPercent,
                               WICBitmapPaletteType paletteTranslate) = 0;
};

struct IWICStream : IStream {
    virtual HRESULT InitializeFromMemory(BYTE* buffer, DWORD bufferSize) = 0; // does not copy
};

struct IWICImagingFactory : IUnknown {
    virtual HRESULT CreateDecoderFromFilename(LPCWSTR filename, const GUID* vendor, DWORD desiredAccess,
                                              WICDecodeOptions metadataOptions, IWICBitmapDecoder** decoder) = 0;
    // Reads the stream to its end before it returns.
    virtual HRESULT CreateDecoderFromStream(IStream* stream, const GUID* vendor, WICDecodeOptions metadataOptions,
                                            IWICBitmapDecoder** decoder) = 0;
    virtual HRESULT CreateFormatConverter(IWICFormatConverter** formatConverter) = 0;
    virtual HRESULT CreateBitmapScaler(IWICBitmapScaler** bitmapScaler) = 0;
    virtual HRESULT CreateStream(IWICStream** stream) = 0;
    virtual HRESULT CreateBitmap(UINT width, UINT height, REFWICPixelFormatGUID pixelFormat,
                                 WICBitmapCreateCacheOption option, IWICBitmap** bitmap) = 0;
    virtual HRESULT CreateBitmapFromHBITMAP(HBITMAP bitmap, HPALETTE palette, WICBitmapAlphaChannelOption options,
                                            IWICBitmap** wicBitmap) = 0;
    virtual HRESULT CreateBitmapFromHICON(HICON icon, IWICBitmap** bitmap) = 0;
};

extern const CLSID CLSID_WICImagingFactory;
extern const IID IID_IWICImagingFactory;
