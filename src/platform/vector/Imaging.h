/*
 * Describes a chain for loading pictures through COM-style interfaces. The factory makes a decoder
 * from a file or a stream, the decoder hands out frames, and a frame is a bitmap source. Scalers
 * and format converters are given a source and are sources themselves, so they can be stacked
 * before CopyPixels at the end of the chain delivers the rows. Calls report failure through their
 * HRESULT and give results through pointer parameters; interfaces obtained that way carry a
 * reference that the caller releases.
 */
#pragma once
// The imaging component's interfaces, as far as the library calls them: PNG, BMP, JPEG, GIF and ICO in,
// 32-bit pixels out.

#include <memory>

#include "platform/base/Types.h"
#include "platform/com/Unknown.h"

using WICPixelFormatGUID = GUID;
using REFWICPixelFormatGUID = const GUID&;

// The three formats differ only in the last byte of the GUID, so a comparison has to take in all
// sixteen bytes. In this one the fourth byte of a pixel carries no alpha.
inline constexpr GUID GUID_WICPixelFormat32bppBGR = platform::MakeGuid("6fddc324-4e03-4bfe-b185-3d77768dc90e");
// Straight alpha: the colours are not multiplied by it.
inline constexpr GUID GUID_WICPixelFormat32bppBGRA = platform::MakeGuid("6fddc324-4e03-4bfe-b185-3d77768dc90f");
// Premultiplied.
inline constexpr GUID GUID_WICPixelFormat32bppPBGRA = platform::MakeGuid("6fddc324-4e03-4bfe-b185-3d77768dc910");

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

// A corner and a size, unlike RECT with its right and bottom edges: X = 10 and Width = 5 cover the
// columns 10 to 14.
struct WICRect {
    INT X, Y, Width, Height;
};

// Only pointers to it are passed here, so the declaration is enough.
struct IWICPalette;

namespace platform::vector
{
// Declared only, which suffices for a reference to a shared_ptr and keeps the drawing headers out
// of this one.
struct Image;
}

// The stride counts bytes from one row to the next, not pixels: a picture of 100 by 50 in a 32-bit
// format takes a stride of 400 and a buffer of 20000 bytes.
struct IWICBitmapSource : IUnknown {
    virtual HRESULT GetSize(UINT* width, UINT* height) = 0;
    virtual HRESULT GetPixelFormat(WICPixelFormatGUID* pixelFormat) = 0;
    virtual HRESULT GetResolution(double* dpiX, double* dpiY) = 0;
    // A null rectangle means the whole picture. The rows arrive from top to bottom.
    virtual HRESULT CopyPixels(const WICRect* rect, UINT stride, UINT bufferSize, BYTE* buffer) = 0;
};

// Whoever writes to the shared Image has to call its Changed() afterwards, because it remembers
// its opacity and its half-size copy.
struct IWICBitmap : IWICBitmapSource {
    // For the layer's own sources: render targets draw on the bitmap itself.
    virtual const std::shared_ptr<platform::vector::Image>& Pixels() const = 0;
};

struct IWICBitmapFrameDecode : IWICBitmapSource {
};

// Frames are counted from 0, so the index has to stay below what GetFrameCount reports.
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

// The buffer has to outlive the reading, since the stream refers to the caller's memory.
struct IWICStream : IStream {
    virtual HRESULT InitializeFromMemory(BYTE* buffer, DWORD bufferSize) = 0; // does not copy
};

INTERFACE_ID(IWICStream, IStream, "135ff860-22b7-4ddf-b0f6-218f4f299a43")

struct IWICImagingFactory : IUnknown {
    virtual HRESULT CreateDecoderFromFilename(LPCWSTR filename, const GUID* vendor, DWORD desiredAccess,
                                              WICDecodeOptions metadataOptions, IWICBitmapDecoder** decoder) = 0;
    // Reads the stream to its end before it returns.
    virtual HRESULT CreateDecoderFromStream(IStream* stream, const GUID* vendor, WICDecodeOptions metadataOptions,
                                            IWICBitmapDecoder** decoder) = 0;
    // Converter and scaler come without a source; Initialize has to succeed before they are read.
    virtual HRESULT CreateFormatConverter(IWICFormatConverter** formatConverter) = 0;
    virtual HRESULT CreateBitmapScaler(IWICBitmapScaler** bitmapScaler) = 0;
    virtual HRESULT CreateStream(IWICStream** stream) = 0;
    virtual HRESULT CreateBitmap(UINT width, UINT height, REFWICPixelFormatGUID pixelFormat,
                                 WICBitmapCreateCacheOption option, IWICBitmap** bitmap) = 0;
    // The options tell how the fourth byte of each pixel is taken: as straight alpha, as
    // premultiplied alpha or not at all.
    virtual HRESULT CreateBitmapFromHBITMAP(HBITMAP bitmap, HPALETTE palette, WICBitmapAlphaChannelOption options,
                                            IWICBitmap** wicBitmap) = 0;
    virtual HRESULT CreateBitmapFromHICON(HICON icon, IWICBitmap** bitmap) = 0;
};

inline constexpr CLSID CLSID_WICImagingFactory = platform::MakeGuid("cacaf262-9370-4615-a13b-9f5539da4c0a");
INTERFACE_ID(IWICImagingFactory, IUnknown, "ec5ec8a9-c395-4314-9c77-54d7a935ff70")
