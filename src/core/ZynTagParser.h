#pragma once
// The library's own text form for looks, descriptions and saved states: elements without attributes, written
// <NAME>content</NAME>. It is no XML. Readers look for one element by name, wherever it stands, and take it out.

#include <memory>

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
    static inline COLORREF m_clrBase = COLORREF(-1);
    static inline COLORREF m_clrTone = COLORREF(-1);

    explicit CZynTagParser(LPCWSTR lpszText = nullptr);
    ~CZynTagParser() override;
    void SetBuffer(LPCWSTR lpszText);
    // What no read has taken yet.
    const CString& GetBuffer() const;
    // 8-bit text. FALSE leaves the buffer.
    BOOL LoadFromResource(LPCWSTR lpszName, LPCWSTR lpszType);

    // Takes the first element of that name out of the buffer, however deep it stands; its content comes trimmed.
    BOOL ExtractTag(LPCWSTR lpszName, CString& strContent);
    static BOOL ExtractTag(CString& strText, LPCWSTR lpszName, CString& strContent);

    // Each takes its element out of the buffer. FALSE, for a missing element or one that makes no sense, leaves the
    // value as it was.
    BOOL ReadString(LPCWSTR lpszName, CString& strValue) { return ExtractTag(lpszName, strValue); }
    BOOL ReadUnescapedString(LPCWSTR lpszName, CString& strValue);
    BOOL ReadBool(LPCWSTR lpszName, BOOL& bValue) { return Read(lpszName, bValue, ParseBool); }
    BOOL ReadInt(LPCWSTR lpszName, int& nValue) { return Read(lpszName, nValue, ParseInt); }
    BOOL ReadUInt(LPCWSTR lpszName, UINT& nValue) { return Read(lpszName, nValue, ParseUInt); }
    BOOL ReadDword(LPCWSTR lpszName, DWORD& dwValue) { return Read(lpszName, dwValue, ParseDword); }
    BOOL ReadDouble(LPCWSTR lpszName, double& dValue) { return Read(lpszName, dValue, ParseDouble); }
    BOOL ReadPoint(LPCWSTR lpszName, CPoint& point) { return Read(lpszName, point, ParsePoint); }
    BOOL ReadPoint3D(LPCWSTR lpszName, CZynPoint& point) { return Read(lpszName, point, ParsePoint3D); }
    BOOL ReadSize(LPCWSTR lpszName, CSize& size) { return Read(lpszName, size, ParseSize); }
    BOOL ReadSizeF(LPCWSTR lpszName, CZynSize& size) { return Read(lpszName, size, ParseSizeF); }
    BOOL ReadRect(LPCWSTR lpszName, CRect& rect) { return Read(lpszName, rect, ParseRect); }
    BOOL ReadColor(LPCWSTR lpszName, COLORREF& color) { return Read(lpszName, color, ParseColor); }
    BOOL ReadColorF(LPCWSTR lpszName, CZynColor& color) { return Read(lpszName, color, ParseColorF); }

    static BOOL ParseBool(const CString& strText, BOOL& bValue); // "TRUE" in any case, else FALSE
    static BOOL ParseInt(const CString& strText, int& nValue);
    static BOOL ParseUInt(const CString& strText, UINT& nValue);
    static BOOL ParseDword(const CString& strText, DWORD& dwValue) { return ParseUInt(strText, dwValue); }
    static BOOL ParseDouble(const CString& strText, double& dValue);
    static BOOL ParsePoint(const CString& strText, CPoint& point);
    static BOOL ParsePoint3D(const CString& strText, CZynPoint& point);
    static BOOL ParseSize(const CString& strText, CSize& size);
    static BOOL ParseSizeF(const CString& strText, CZynSize& size);
    static BOOL ParseRect(const CString& strText, CRect& rect);
    static BOOL ParseColor(const CString& strText, COLORREF& color);
    static BOOL ParseColorF(const CString& strText, CZynColor& color);
    static BOOL ParseHexColor(const CString& strText, COLORREF& color); // the last six characters, RRGGBB
    static BOOL ParseColorArray(const CString& strText, CArray<COLORREF, COLORREF>& colors);
    // A text without the separator is one item.
    static BOOL ParseStringArray(const CString& strText, const CString& strSeparator, CStringArray& items, BOOL bTrim,
                                 BOOL bKeepEmpty);
    static COLORREF ApplyColorTheme(COLORREF color);

    // Each gives the text of one element; an empty one for a value equal to the default.
    static CString WriteTag(LPCWSTR lpszName, const CString& strValue, const CString& strDefault = CString(),
                            BOOL bForce = FALSE); // left out when empty and not forced; the default changes nothing
    static CString WriteString(LPCWSTR lpszName, const CString& strValue, const CString& strDefault = CString(),
                               BOOL bForce = FALSE); // the same with entities
    static CString WriteBool(LPCWSTR lpszName, BOOL bValue, BOOL bDefault);
    static CString WriteInt(LPCWSTR lpszName, int nValue, int nDefault);
    static CString WriteUInt(LPCWSTR lpszName, UINT nValue, UINT nDefault);
    static CString WriteDword(LPCWSTR lpszName, DWORD dwValue, DWORD dwDefault)
    {
        return WriteUInt(lpszName, dwValue, dwDefault);
    }
    static CString WriteDouble(LPCWSTR lpszName, double dValue, double dDefault);
    static CString WritePoint(LPCWSTR lpszName, const CPoint& point, const CPoint& pointDefault);
    static CString WritePoint3D(LPCWSTR lpszName, const CZynPoint& point, const CZynPoint& pointDefault);
    static CString WriteSize(LPCWSTR lpszName, const CSize& size, const CSize& sizeDefault);
    static CString WriteSizeF(LPCWSTR lpszName, const CZynSize& size, const CZynSize& sizeDefault);
    static CString WriteRect(LPCWSTR lpszName, const CRect& rect, const CRect& rectDefault);
    static CString WriteColor(LPCWSTR lpszName, COLORREF color);
    static CString WriteColor(LPCWSTR lpszName, COLORREF color, COLORREF colorDefault);
    static CString WriteColorF(LPCWSTR lpszName, const CZynColor& color);
    static CString WriteColorF(LPCWSTR lpszName, const CZynColor& color, const CZynColor& colorDefault);
    static CString WriteColorArray(const CArray<COLORREF, COLORREF>& colors);

    static void AppendTag(CString& strOutput, const CString& strElement);
    // Wraps a block of elements into one of the given name.
    static void AppendTagIndented(CString& strOutput, LPCWSTR lpszName, CString strBlock, BOOL bForce = FALSE);

    // "&#10;" stands for CR and "&#13;" for LF: the other way round than in XML, and so in every stored text.
    static CString Escape(LPCWSTR lpszText);
    static void Unescape(CString& strText);

    // Images, brushes, texts, strokes and the looks of controls.
    BOOL ReadImageStrip(LPCWSTR lpszName, CZynImageStrip& strip, UINT nResourceId);
    BOOL ReadRendererParams(LPCWSTR lpszName, CZynRendererSpec& spec);
    BOOL ReadRenderer(LPCWSTR lpszName, CZynControlRenderer& renderer, UINT nResourceId);
    BOOL ReadToolTipParams(LPCWSTR lpszName, CZynToolTipParams& params);
    BOOL ReadBrush(LPCWSTR lpszName, CZynBrush& brush);
    BOOL ReadTextFormat(LPCWSTR lpszName, CZynTextFormat& format);
    BOOL ReadStrokeStyle(LPCWSTR lpszName, CZynStrokeStyle& style);
    BOOL ReadGridColorData(LPCWSTR lpszName, CZynGridColorData& colors);
    BOOL ReadGridColors(LPCWSTR lpszName, CZynGridColors& colors);
    static BOOL ParseImageStrip(const CString& strText, CZynImageStrip& strip, UINT nResourceId);
    static BOOL ParseRendererParams(const CString& strText, CZynRendererSpec& spec);
    static BOOL ParseRenderer(const CString& strText, CZynControlRenderer& renderer, UINT nResourceId);
    static BOOL ParseToolTipParams(const CString& strText, CZynToolTipParams& params);
    static BOOL ParseImage(const CString& strText, CZynImage& image, UINT nResourceId = UINT(-1));
    static BOOL ParseBrush(const CString& strText, CZynBrush& brush);
    static BOOL ParseTextFormat(const CString& strText, CZynTextFormat& format);
    static BOOL ParseStrokeStyle(const CString& strText, CZynStrokeStyle& style);
    static BOOL ParseGridColorData(const CString& strText, CZynGridColorData& colors);
    static BOOL ParseGridColors(const CString& strText, CZynGridColors& colors);
    static CString FormatImage(const CZynImage& image, BOOL bForce, BOOL bWithResourceID);
    static CString FormatBrush(const CZynBrush& brush, BOOL bForce);
    static CString FormatTextFormat(const CZynTextFormat& format);
    static CString FormatStrokeStyle(const CZynStrokeStyle& style);
    static CString WriteBrush(LPCWSTR lpszName, const CZynBrush& brush);
    static CString WriteTextFormat(LPCWSTR lpszName, const CZynTextFormat& format);
    static CString WriteStrokeStyle(LPCWSTR lpszName, const CZynStrokeStyle& style);

private:
    class Index;

    template <class Value>
    BOOL Read(LPCWSTR lpszName, Value& value, BOOL (*parse)(const CString&, Value&))
    {
        CString strContent;
        return ExtractTag(lpszName, strContent) && parse(strContent, value);
    }

    mutable CString m_strBuffer;
    mutable std::unique_ptr<Index> m_index; // of the buffer, when that is long; knows what was taken out since
};
