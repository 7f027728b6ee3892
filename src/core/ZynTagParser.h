#pragma once
// The library's own text form for looks, descriptions and saved states: elements without attributes, written
// <NAME>content</NAME>. It is no XML. Readers look for one element by name, wherever it stands, and take it out.

#include <functional>
#include <memory>

#include "drawing/NoColor.h"
#include "platform/platform.h"

class CZynBrush;
class CZynColor;
class CZynControlRenderer;
class CZynImage;
class CZynImageStrip;
class CZynPoint;
class CZynSize;
class CZynStrokeStyle;
class CZynTextFormat;
struct CZynGridColorData;
struct CZynGridColors;
struct CZynRendererSpec;
struct CZynToolTipParams;

class CZynTagParser : public CObject
{
public:
    static inline BOOL m_bFormatTags = TRUE; // each element on a line of its own, indented
    // While both are set, colours near the hue of the first are moved towards the second as they are read.
    static inline COLORREF m_clrBase = NoColor;
    static inline COLORREF m_clrTone = NoColor;
    // Or all colours are changed as they are read.
    static inline std::function<COLORREF(COLORREF)> m_changeColor;

    explicit CZynTagParser(LPCWSTR text = nullptr);
    ~CZynTagParser() override;
    void SetBuffer(LPCWSTR text);
    // What no read has taken yet.
    const CString& GetBuffer() const;
    // 8-bit text. FALSE leaves the buffer.
    BOOL LoadFromResource(LPCWSTR name, LPCWSTR type);

    // Takes the first element of that name out of the buffer, however deep it stands; its content comes trimmed.
    BOOL ExtractTag(LPCWSTR name, CString& content);
    static BOOL ExtractTag(CString& shownText, LPCWSTR name, CString& contentText);

    // Each takes its element out of the buffer. FALSE, for a missing element or one that makes no sense, leaves the
    // value as it was.
    BOOL ReadString(LPCWSTR name, CString& value) { return ExtractTag(name, value); }
    BOOL ReadUnescapedString(LPCWSTR name, CString& value);
    BOOL ReadBool(LPCWSTR name, BOOL& value) { return Read(name, value, ParseBool); }
    BOOL ReadInt(LPCWSTR name, int& value) { return Read(name, value, ParseInt); }
    BOOL ReadUInt(LPCWSTR name, UINT& value) { return Read(name, value, ParseUInt); }
    BOOL ReadDword(LPCWSTR name, DWORD& value) { return Read(name, value, ParseDword); }
    BOOL ReadDouble(LPCWSTR name, double& value) { return Read(name, value, ParseDouble); }
    BOOL ReadPoint(LPCWSTR name, CPoint& point) { return Read(name, point, ParsePoint); }
    BOOL ReadPoint3D(LPCWSTR name, CZynPoint& point) { return Read(name, point, ParsePoint3D); }
    BOOL ReadSize(LPCWSTR name, CSize& size) { return Read(name, size, ParseSize); }
    BOOL ReadSizeF(LPCWSTR name, CZynSize& size) { return Read(name, size, ParseSizeF); }
    BOOL ReadRect(LPCWSTR name, CRect& rect) { return Read(name, rect, ParseRect); }
    BOOL ReadColor(LPCWSTR name, COLORREF& color) { return Read(name, color, ParseColor); }
    BOOL ReadColorF(LPCWSTR name, CZynColor& color) { return Read(name, color, ParseColorF); }

    static BOOL ParseBool(const CString& text, BOOL& value); // "TRUE" in any case, else FALSE
    static BOOL ParseInt(const CString& text, int& value);
    static BOOL ParseUInt(const CString& text, UINT& value);
    static BOOL ParseDword(const CString& text, DWORD& value) { return ParseUInt(text, value); }
    static BOOL ParseDouble(const CString& text, double& value);
    static BOOL ParsePoint(const CString& text, CPoint& point);
    static BOOL ParsePoint3D(const CString& text, CZynPoint& point);
    static BOOL ParseSize(const CString& text, CSize& size);
    static BOOL ParseSizeF(const CString& text, CZynSize& size);
    static BOOL ParseRect(const CString& text, CRect& rect);
    static BOOL ParseColor(const CString& text, COLORREF& color);
    static BOOL ParseColorF(const CString& text, CZynColor& color);
    static BOOL ParseHexColor(const CString& text, COLORREF& color); // the last six characters, RRGGBB
    static BOOL ParseColorArray(const CString& text, CArray<COLORREF, COLORREF>& colors);
    // A text without the separator is one item.
    static BOOL ParseStringArray(const CString& text, const CString& separator, CStringArray& items, BOOL trim,
                                 BOOL keepEmpty);
    static COLORREF ApplyColorTheme(COLORREF color);

    // Each gives the text of one element; an empty one for a value equal to the default.
    static CString WriteTag(LPCWSTR name, const CString& value, const CString& fallback = CString(),
                            BOOL force = FALSE); // left out when empty and not forced; the default changes nothing
    static CString WriteString(LPCWSTR name, const CString& value, const CString& fallback = CString(),
                               BOOL force = FALSE); // the same with entities
    static CString WriteBool(LPCWSTR name, BOOL value, BOOL isDefault);
    static CString WriteInt(LPCWSTR name, int value, int fallback);
    static CString WriteUInt(LPCWSTR name, UINT value, UINT fallback);
    static CString WriteDword(LPCWSTR name, DWORD value, DWORD fallback) { return WriteUInt(name, value, fallback); }
    static CString WriteDouble(LPCWSTR name, double value, double fallback);
    static CString WritePoint(LPCWSTR name, const CPoint& point, const CPoint& pointDefault);
    static CString WritePoint3D(LPCWSTR name, const CZynPoint& point, const CZynPoint& pointDefault);
    static CString WriteSize(LPCWSTR name, const CSize& size, const CSize& defaultSize);
    static CString WriteSizeF(LPCWSTR name, const CZynSize& size, const CZynSize& defaultSize);
    static CString WriteRect(LPCWSTR name, const CRect& rect, const CRect& defaultRect);
    static CString WriteColor(LPCWSTR name, COLORREF color);
    static CString WriteColor(LPCWSTR name, COLORREF color, COLORREF colorDefault);
    static CString WriteColorF(LPCWSTR name, const CZynColor& color);
    static CString WriteColorF(LPCWSTR name, const CZynColor& color, const CZynColor& colorDefault);
    static CString WriteColorArray(const CArray<COLORREF, COLORREF>& colors);

    static void AppendTag(CString& output, const CString& element);
    // Wraps a block of elements into one of the given name.
    static void AppendTagIndented(CString& output, LPCWSTR name, CString block, BOOL force = FALSE);

    // "&#10;" stands for CR and "&#13;" for LF: the other way round than in XML, and so in every stored text.
    static CString Escape(LPCWSTR text);
    static void Unescape(CString& text);
    static std::u16string_view Trimmed(std::u16string_view text); // without white space around it

    // Images, brushes, texts, strokes and the looks of controls.
    BOOL ReadImageStrip(LPCWSTR name, CZynImageStrip& strip, UINT resourceId);
    BOOL ReadRendererParams(LPCWSTR name, CZynRendererSpec& spec);
    BOOL ReadRenderer(LPCWSTR name, CZynControlRenderer& renderer, UINT resourceId);
    BOOL ReadToolTipParams(LPCWSTR name, CZynToolTipParams& params);
    BOOL ReadBrush(LPCWSTR name, CZynBrush& brush);
    BOOL ReadTextFormat(LPCWSTR name, CZynTextFormat& format);
    BOOL ReadStrokeStyle(LPCWSTR name, CZynStrokeStyle& style);
    BOOL ReadGridColorData(LPCWSTR name, CZynGridColorData& colors);
    BOOL ReadGridColors(LPCWSTR name, CZynGridColors& colors);
    static BOOL ParseImageStrip(const CString& text, CZynImageStrip& strip, UINT resourceId);
    static BOOL ParseRendererParams(const CString& text, CZynRendererSpec& spec);
    static BOOL ParseRenderer(const CString& text, CZynControlRenderer& renderer, UINT resourceId);
    static BOOL ParseToolTipParams(const CString& text, CZynToolTipParams& params);
    static BOOL ParseImage(const CString& text, CZynImage& image, UINT resourceId = UINT(-1));
    static BOOL SetImageSource(CZynImage& image, UINT resourceId, const CString& type, const CString& path);
    // A ratio as CZynImage::GetLightRatio has it. What is 0 or empty changes nothing.
    static void AdjustImage(CZynImage& image, double lightRatio, const CZynColor& colorTheme, const CZynSize& size);
    static BOOL ParseBrush(const CString& text, CZynBrush& brush);
    static BOOL ParseTextFormat(const CString& text, CZynTextFormat& format);
    static BOOL ParseStrokeStyle(const CString& text, CZynStrokeStyle& style);
    static BOOL ParseGridColorData(const CString& text, CZynGridColorData& colors);
    static BOOL ParseGridColors(const CString& text, CZynGridColors& colors);
    static CString FormatImage(const CZynImage& image, BOOL force, BOOL withResourceID);
    static CString FormatBrush(const CZynBrush& brush, BOOL force);
    static CString FormatTextFormat(const CZynTextFormat& format);
    static CString FormatStrokeStyle(const CZynStrokeStyle& style);
    static CString WriteBrush(LPCWSTR name, const CZynBrush& brush);
    static CString WriteTextFormat(LPCWSTR name, const CZynTextFormat& format);
    static CString WriteStrokeStyle(LPCWSTR name, const CZynStrokeStyle& style);

private:
    class Index;

    template <class Value>
    BOOL Read(LPCWSTR name, Value& value, BOOL (*parse)(const CString&, Value&))
    {
        CString content;
        return ExtractTag(name, content) && parse(content, value);
    }

    mutable CString m_strBuffer;
    mutable std::unique_ptr<Index> m_index; // of the buffer, when that is long; knows what was taken out since
};
