/*
 * Builds a list of pictures from one source and writes such a list out again, as a bitmap strip or
 * as one SVG file. The source is either an SVG document, taken apart by ParseSymbols, or a
 * resource with names, which go to AddFromText one by one. The list owns its pictures through
 * plain pointers, and null is a legal place, so code that walks it has to check. ExportToBitmap
 * refuses a list with such a gap, while Save passes over it. Load and LoadFromFile empty the list
 * first; LoadFromBuffer adds to it.
 */
#include "svg/ZynSVGImageList.h"

#include <algorithm>
#include <cmath>

#include "core/ZynResourceData.h"
#include "drawing/ZynDibBits.h"
#include "drawing/ZynGdiPainter.h"
#include "svg/ZynSVG.h"

CZynSVGImageList::CZynSVGImageList(LPCTSTR resource, HINSTANCE module)
{
    if (resource)
        Load(resource, module);
}

CZynSVGImageList::~CZynSVGImageList()
{
    RemoveAll();
}

void CZynSVGImageList::RemoveAll()
{
    // CArray drops only the pointers, so the pictures are deleted first. Deleting null does
    // nothing, which covers empty places.
    for (CZynSVGImage* image : *this)
        delete image;
    CArray::RemoveAll();
}

void CZynSVGImageList::InvertLightness()
{
    for (CZynSVGImage* image : *this) {
        if (image)
            image->InvertLightness();
    }
}

// --- Loading

BOOL CZynSVGImageList::Load(LPCTSTR resource, HINSTANCE module)
{
    RemoveAll();
    const CZynResourceData pictures(resource, u"SVG", module);
    if (pictures.GetSize() && LoadFromBuffer(pictures.GetData(), pictures.GetSize()))
        return TRUE;
    CString names;
    if (CZynResourceData(resource, u"SVGLIST", module).GetAsString(names)) {
        for (const svg::Text name : svg::SplitTokens(svg::View(names), {}))
            AddFromText(CString(name), module);
    }
    // A name that can't be read still takes a place, so TRUE tells that there are places, not that
    // each holds a picture.
    return !IsEmpty();
}

// Tries the text as a number first. 0x1F gives 1, then 1 * 16 + 15 = 31. A text is a name once it
// passes 0xFFFF, as 70000 does at its last digit, or meets a character that is no digit, which
// sets id to the largest UINT. An id of 0 is looked up as a name too.
BOOL CZynSVGImageList::AddFromText(const CString& resource, HINSTANCE module)
{
    const svg::Text text = svg::View(resource);
    const bool isHex = text.size() > 2 && svg::EqualNoCase(text.substr(0, 2), u"0x");
    UINT id = 0;
    for (const char16_t c : text.substr(isHex ? 2 : 0)) {
        // The test against 0x80 keeps the argument within the range that std::isxdigit is defined
        // for.
        const bool isDigit = svg::IsDigit(c) || (isHex && c < 0x80 && std::isxdigit(c));
        id = isDigit && id <= 0xFFFF ? id * (isHex ? 16 : 10) + (svg::IsDigit(c) ? c - u'0' : (c & ~0x20) - u'A' + 10)
                                     : UINT(-1);
        if (id > 0xFFFF)
            break; // no number of a resource: a name
    }
    auto image = std::make_unique<CZynSVGImage>();
    const BOOL isLoaded = id && id <= 0xFFFF ? image->LoadById(id, module) : image->Load(resource, module);
    Add(isLoaded ? image.release() : nullptr); // places match the texts
    return isLoaded;
}

BOOL CZynSVGImageList::LoadFromFile(const CString& path)
{
    RemoveAll();
    try {
        const std::string data = platform::ReadWholeFile(path);
        return LoadFromBuffer(data.data(), UINT(data.size()));
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
}

BOOL CZynSVGImageList::LoadFromBuffer(const void* data, UINT size)
{
    m_parseError = CZynXmlParseError();
    CZynXmlDocument document;
    if (!svg::LoadDocument(document, data, size)) {
        m_parseError = document.GetParseError();
        return FALSE;
    }
    const CZynXmlElement root = document.GetDocumentElement();
    ParseSymbols(root.GetChildNodes());
    // ParseSymbols has sorted by position. From here on a picture stands by itself and must not
    // carry its place in the sheet along.
    for (CZynSVGImage* image : *this) {
        if (image)
            image->GetDocument().SetPosition(CZynPoint());
    }
    // Nothing was found inside and the list held nothing before, so the root itself becomes the
    // one picture.
    if (IsEmpty()) {
        auto image = std::make_unique<CZynSVGImage>();
        image->GetDocument().ReadViewBox(root, TRUE);
        Add(image.release());
    }
    return TRUE;
}

// In the order in which one reads them: line by line, from the left.
void CZynSVGImageList::ParseSymbols(const CZynXmlNodeList& nodes)
{
    const int count = nodes.GetLength();
    for (int i = 0; i < count; ++i) {
        const CZynXmlElement element(nodes.GetItem(i));
        const CString tag = element.IsEmpty() ? CString() : element.GetTagName();
        // Only defs is searched further down; pictures inside other elements are not looked for.
        if (tag == u"defs")
            ParseSymbols(element.GetChildNodes());
        if (tag != u"svg" && tag != u"symbol")
            continue;
        auto image = std::make_unique<CZynSVGImage>();
        image->GetDocument().ReadViewBox(element, TRUE);
        auto place = [](const CZynSVGImage& one) {
            const CZynPoint& position = one.GetDocument().GetPosition();
            return std::pair(position.y, position.x);
        };
        INT_PTR at = 0;
        // An insertion sort by y, then x: pictures at (32, 0), (0, 0) and (0, 32) end up as (0,
        // 0), (32, 0), (0, 32). The strict comparison keeps equal positions in document order, and
        // null places are stepped over.
        while (at < GetSize() && !(GetAt(at) && place(*image) < place(*GetAt(at))))
            ++at;
        InsertAt(at, image.release());
    }
}

// --- Writing

HBITMAP CZynSVGImageList::ExportToBitmap(double scale, COLORREF background, double scaleY)
{
    if (IsEmpty() || scale <= 0 || std::find(begin(), end(), nullptr) != end())
        return nullptr;
    const double down = scaleY > 0 ? scaleY : scale;
    double width = 0, height = 0;
    for (const CZynSVGImage* image : *this) {
        width += image->GetWidth() * scale;
        height = std::max(height, image->GetHeight() * down);
    }
    constexpr double MaxSide = 1 << 20, MaxPixels = 1 << 28;
    // Limited before the conversion, since turning a double that is too large into an int is
    // undefined.
    const CSize size(int(std::min(width + 0.5, MaxSide)), int(std::min(height + 0.5, MaxSide)));
    if (size.cx <= 0 || size.cy <= 0 || double(size.cx) * size.cy > MaxPixels)
        return nullptr;
    const bool isTransparent = background == NoColor;
    // The same pixel format as the exported pictures, so that BitBlt copies premultiplied alpha
    // unchanged.
    HBITMAP strip = isTransparent ? CZynGdiPainter::CreateDIB32(size) : CZynGdiPainter::CreateDIB24(size);
    if (!strip)
        return nullptr;
    CDC from, to;
    from.CreateCompatibleDC(nullptr);
    to.CreateCompatibleDC(nullptr);
    HGDIOBJ oldTo = ::SelectObject(to, strip);
    int x = 0;
    for (CZynSVGImage* image : *this) {
        // Each cell is rounded by itself, so the cells can add up to more than the strip: three
        // pictures 10.5 wide take 11 each, 33 in all, while the strip has int(31.5 + 0.5) = 32.
        // That is why x is held at the right edge below.
        const int cell = int(std::min(image->GetWidth() * scale + 0.5, MaxSide));
        CBitmap picture;
        // A picture that can't be exported leaves its cell untouched, and the later ones keep
        // their places.
        if (picture.Attach(image->ExportToBitmap(scale, background, scaleY))) {
            // Has to be selected out again before the end of the round, where CBitmap deletes the
            // picture.
            HGDIOBJ oldFrom = ::SelectObject(from, picture);
            to.BitBlt(x, 0, cell, int(image->GetHeight() * down + 0.5), &from, 0, 0, SRCCOPY);
            ::SelectObject(from, oldFrom);
        }
        x = std::min<int>(x + cell, size.cx);
    }
    ::SelectObject(to, oldTo);
    return strip;
}

namespace
{

constexpr LPCTSTR SvgNamespace = u"http://www.w3.org/2000/svg";

void SetNumber(CZynXmlElement& element, LPCTSTR name, double value)
{
    element.SetAttribute(name, COleVariant(value));
}

// A dot for a picture that can't be written.
CZynXmlElement MakePlaceholder(CZynXmlDocument& document, const CZynSize& cell)
{
    document.CreateNew(nullptr, u"svg");
    CZynXmlElement root = document.GetDocumentElement();
    root.SetAttribute(u"xmlns", COleVariant(SvgNamespace));
    SetNumber(root, u"width", cell.cx);
    SetNumber(root, u"height", cell.cy);
    // In a cell of 32 x 16, half is 8 and the dot gets a radius of 4 around (16, 8).
    const double half = std::min(cell.cx, cell.cy) / 2;
    const double radius = half >= 2 ? half / 2 : 2;
    CZynXmlElement dot = document.CreateElement(u"ellipse", SvgNamespace);
    dot.SetAttribute(u"style", COleVariant(u"fill:#e39123;stroke:none"));
    SetNumber(dot, u"rx", radius);
    SetNumber(dot, u"ry", radius);
    SetNumber(dot, u"cx", cell.cx / 2);
    SetNumber(dot, u"cy", cell.cy / 2);
    root.AppendChild(dot);
    return root;
}

// Characters of icon fonts can't be read in an editor; their numbers can.
void WriteGlyphsAsNumbers(std::string& text, const std::vector<WCHAR>& glyphs)
{
    for (const WCHAR glyph : glyphs) {
        // This works on the written bytes, because an ampersand put into the document as text
        // would itself be escaped. Only a glyph that stands alone directly before the closing tag
        // matches; U+E001 then reads &#xE001; in the file.
        const std::string character = ">" + platform::ToUtf8({&glyph, 1}) + "</text>";
        char number[32];
        std::snprintf(number, sizeof number, ">&#x%X;</text>", unsigned(glyph));
        for (size_t at = 0; (at = text.find(character, at)) != std::string::npos;)
            text.replace(at, character.size(), number);
    }
}

}

// Sets the pictures side by side by their own sizes. The cell, as wide as the widest and as high
// as the highest, only gives the size of the whole sheet, so no row can outgrow it.
BOOL CZynSVGImageList::Save(const CString& path, BOOL placeholders)
{
    if (!CZynSVG::m_bKeepSourceText || IsEmpty())
        return FALSE;
    CZynSize cell;
    for (const CZynSVGImage* image : *this) {
        if (image)
            cell = {std::max(cell.cx, image->GetWidth()), std::max(cell.cy, image->GetHeight())};
    }
    constexpr int MaxSingleRow = 8;
    const int count = int(GetSize());
    // Up to 8 pictures stand in one row, more in a rough square: 10 give int(3.16 + 0.5) = 3
    // columns and 10 / 3 + 1 = 4 rows. The added row makes room for a last one that isn't full.
    const int columns = count <= MaxSingleRow ? count : int(std::sqrt(count) + 0.5);
    const int rows = count <= MaxSingleRow ? 1 : count / columns + 1;

    CZynXmlDocument plain, document;
    // WriteGlyphsAsNumbers searches for UTF-8 bytes, so the encoding named here has to agree with
    // it.
    plain.CreateNew(u"utf-8", u"svg", u"1.0");
    CZynXmlElement plainRoot = plain.GetDocumentElement();
    SetNumber(plainRoot, u"width", columns * cell.cx);
    SetNumber(plainRoot, u"height", rows * cell.cy);
    plainRoot.SetAttribute(u"xmlns", COleVariant(SvgNamespace));
    plainRoot.AppendChild(
        plain.CreateComment(u"This file was automatically generated by Orlent ribbon/toolbar designer"));
    // Formatting is done while only the frame exists; the pictures are added afterwards and don't
    // pass through it.
    if (!plain.CopyFormattedTo(document))
        return FALSE;
    CZynXmlElement root = document.GetDocumentElement();

    std::vector<WCHAR> glyphs;
    CZynPoint position;
    double rowHeight = 0;
    int column = 0;
    for (const CZynSVGImage* image : *this) {
        if (!image)
            continue;
        CZynXmlDocument source;
        CZynSize size(image->GetWidth(), image->GetHeight());
        CZynXmlElement picture;
        const CString& text = image->GetDocument().GetSourceText();
        if (!text.IsEmpty() && source.LoadXML(text)) {
            picture = source.GetDocumentElement();
            if (const WCHAR glyph = image->GetGlyphIconChar())
                glyphs.push_back(glyph);
        } else if (placeholders) {
            picture = MakePlaceholder(source, cell);
            size = cell;
        } else {
            continue;
        }
        SetNumber(picture, u"x", position.x);
        SetNumber(picture, u"y", position.y);
        root.AppendChild(picture);
        position.x += size.cx;
        rowHeight = std::max(rowHeight, size.cy);
        // Only pictures that were written count, so one left out makes no gap. The next row starts
        // below the highest picture of this one.
        if (++column == columns) {
            position = {0, position.y + rowHeight};
            rowHeight = 0;
            column = 0;
        }
    }

    BYTE* bytes = nullptr;
    UINT length = 0;
    if (!document.SaveToBuffer(bytes, length))
        return FALSE;
    std::string written(reinterpret_cast<const char*>(bytes), length);
    // The string holds its own copy, so the array can go before the glyphs are replaced.
    delete[] bytes;
    WriteGlyphsAsNumbers(written, glyphs);
    try {
        platform::ReplaceFile(path, written);
    } catch (CException* exception) {
        exception->Delete();
        return FALSE;
    }
    return TRUE;
}
