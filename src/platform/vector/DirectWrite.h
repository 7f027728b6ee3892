#pragma once
// DirectWrite's interfaces, as far as the library calls them. Sizes are in pixels of 1/96 inch.

#include "platform/base/Types.h"
#include "platform/com/Unknown.h"

enum DWRITE_FACTORY_TYPE { DWRITE_FACTORY_TYPE_SHARED, DWRITE_FACTORY_TYPE_ISOLATED };
enum DWRITE_FONT_WEIGHT {
    DWRITE_FONT_WEIGHT_THIN = 100,
    DWRITE_FONT_WEIGHT_LIGHT = 300,
    DWRITE_FONT_WEIGHT_NORMAL = 400,
    DWRITE_FONT_WEIGHT_MEDIUM = 500,
    DWRITE_FONT_WEIGHT_SEMI_BOLD = 600,
    DWRITE_FONT_WEIGHT_BOLD = 700,
    DWRITE_FONT_WEIGHT_BLACK = 900
};
enum DWRITE_FONT_STYLE { DWRITE_FONT_STYLE_NORMAL, DWRITE_FONT_STYLE_OBLIQUE, DWRITE_FONT_STYLE_ITALIC };
enum DWRITE_FONT_STRETCH { DWRITE_FONT_STRETCH_NORMAL = 5 };
enum DWRITE_TEXT_ALIGNMENT {
    DWRITE_TEXT_ALIGNMENT_LEADING,
    DWRITE_TEXT_ALIGNMENT_TRAILING,
    DWRITE_TEXT_ALIGNMENT_CENTER
};
enum DWRITE_PARAGRAPH_ALIGNMENT {
    DWRITE_PARAGRAPH_ALIGNMENT_NEAR,
    DWRITE_PARAGRAPH_ALIGNMENT_FAR,
    DWRITE_PARAGRAPH_ALIGNMENT_CENTER
};
enum DWRITE_WORD_WRAPPING { DWRITE_WORD_WRAPPING_WRAP, DWRITE_WORD_WRAPPING_NO_WRAP };
enum DWRITE_READING_DIRECTION { DWRITE_READING_DIRECTION_LEFT_TO_RIGHT, DWRITE_READING_DIRECTION_RIGHT_TO_LEFT };
enum DWRITE_LINE_SPACING_METHOD { DWRITE_LINE_SPACING_METHOD_DEFAULT, DWRITE_LINE_SPACING_METHOD_UNIFORM };
enum DWRITE_TRIMMING_GRANULARITY {
    DWRITE_TRIMMING_GRANULARITY_NONE,
    DWRITE_TRIMMING_GRANULARITY_CHARACTER,
    DWRITE_TRIMMING_GRANULARITY_WORD
};

struct DWRITE_TRIMMING {
    DWRITE_TRIMMING_GRANULARITY granularity;
    UINT delimiter;
    UINT delimiterCount;
};
struct DWRITE_TEXT_RANGE {
    UINT startPosition, length;
};
struct DWRITE_TEXT_METRICS {
    FLOAT left, top;
    FLOAT width; // without trailing blanks
    FLOAT widthIncludingTrailingWhitespace;
    FLOAT height;
    FLOAT layoutWidth, layoutHeight;
    UINT maxBidiReorderingDepth;
    UINT lineCount;
};
struct DWRITE_LINE_METRICS {
    UINT length; // with what follows:
    UINT trailingWhitespaceLength, newlineLength;
    FLOAT height;
    FLOAT baseline; // below the line's top
    BOOL isTrimmed;
};

namespace platform::vector
{
struct TextFormat;
class TextLayout;
}

struct IDWriteFontCollection;
struct IDWriteGdiInterop;

struct IDWriteInlineObject : IUnknown {
};

// A format is read when it is drawn with or when a layout is made from it; later changes leave the layout alone.
struct IDWriteTextFormat : IUnknown {
    virtual HRESULT SetTextAlignment(DWRITE_TEXT_ALIGNMENT textAlignment) = 0;
    virtual HRESULT SetParagraphAlignment(DWRITE_PARAGRAPH_ALIGNMENT paragraphAlignment) = 0;
    virtual HRESULT SetWordWrapping(DWRITE_WORD_WRAPPING wordWrapping) = 0;
    virtual HRESULT SetReadingDirection(DWRITE_READING_DIRECTION readingDirection) = 0;
    virtual HRESULT SetTrimming(const DWRITE_TRIMMING& trimmingOptions, IDWriteInlineObject* trimmingSign) = 0;
    // Uniform spacing puts the lines lineSpacing apart and the first baseline at `baseline` below the top.
    virtual HRESULT SetLineSpacing(DWRITE_LINE_SPACING_METHOD lineSpacingMethod, FLOAT lineSpacing, FLOAT baseline) = 0;
    virtual DWRITE_TEXT_ALIGNMENT GetTextAlignment() const = 0;
    virtual DWRITE_PARAGRAPH_ALIGNMENT GetParagraphAlignment() const = 0;
    virtual DWRITE_WORD_WRAPPING GetWordWrapping() const = 0;
    virtual DWRITE_READING_DIRECTION GetReadingDirection() const = 0;
    virtual HRESULT GetLineSpacing(DWRITE_LINE_SPACING_METHOD* lineSpacingMethod, FLOAT* lineSpacing,
                                   FLOAT* baseline) const = 0;
    virtual DWRITE_FONT_WEIGHT GetFontWeight() const = 0;
    virtual DWRITE_FONT_STYLE GetFontStyle() const = 0;
    virtual FLOAT GetFontSize() const = 0;

    // For the layer's own sources.
    virtual const platform::vector::TextFormat& Format() const = 0;
};

struct IDWriteTextLayout : IDWriteTextFormat {
    virtual HRESULT SetUnderline(BOOL hasUnderline, DWRITE_TEXT_RANGE textRange) = 0;
    virtual HRESULT SetStrikethrough(BOOL hasStrikethrough, DWRITE_TEXT_RANGE textRange) = 0;
    virtual HRESULT GetMetrics(DWRITE_TEXT_METRICS* textMetrics) const = 0;
    // Fails when there are more lines than room, and tells their number.
    virtual HRESULT GetLineMetrics(DWRITE_LINE_METRICS* lineMetrics, UINT maxLineCount,
                                   UINT* actualLineCount) const = 0;

    virtual const platform::vector::TextLayout& Lines() const = 0;
};

struct IDWriteFactory : IUnknown {
    // A family that isn't installed is replaced; only a size of 0 or less fails.
    virtual HRESULT CreateTextFormat(const WCHAR* fontFamilyName, IDWriteFontCollection* fontCollection,
                                     DWRITE_FONT_WEIGHT fontWeight, DWRITE_FONT_STYLE fontStyle,
                                     DWRITE_FONT_STRETCH fontStretch, FLOAT fontSize, const WCHAR* localeName,
                                     IDWriteTextFormat** textFormat) = 0;
    virtual HRESULT GetGdiInterop(IDWriteGdiInterop** gdiInterop) = 0; // always E_NOTIMPL
    virtual HRESULT CreateTextLayout(const WCHAR* string, UINT stringLength, IDWriteTextFormat* textFormat,
                                     FLOAT maxWidth, FLOAT maxHeight, IDWriteTextLayout** textLayout) = 0;
    virtual HRESULT CreateEllipsisTrimmingSign(IDWriteTextFormat* textFormat, IDWriteInlineObject** trimmingSign) = 0;
};

INTERFACE_ID(IDWriteFactory, IUnknown, "b859ee5a-d838-4b5b-a2e8-1adc7d93db48")

// The entry point of "DWrite.dll".
extern "C" HRESULT WINAPI DWriteCreateFactory(DWRITE_FACTORY_TYPE factoryType, REFIID iid, IUnknown** factory);
