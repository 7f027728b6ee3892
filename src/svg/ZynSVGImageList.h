#pragma once
// Several SVG pictures from one source: an SVG file whose "svg" and "symbol" elements are the pictures, or a resource
// that lists one SVG resource for each.

#include "core/ZynXmlDocument.h"
#include "svg/ZynSVGImage.h"

// The list owns its pictures. A picture can be taken out by setting its place to null. A place is also null where a
// listed resource could not be read.
class CZynSVGImageList : public CArray<CZynSVGImage*, CZynSVGImage*>
{
public:
    CZynSVGImageList() = default;
    explicit CZynSVGImageList(LPCTSTR resource, HINSTANCE module = nullptr);
    ~CZynSVGImageList() override;
    CZynSVGImageList(const CZynSVGImageList&) = delete;
    CZynSVGImageList& operator=(const CZynSVGImageList&) = delete;

    // These replace what the list holds. Without a module, the one that has the resource.
    BOOL Load(LPCTSTR resource, HINSTANCE module = nullptr);
    BOOL LoadById(UINT id, HINSTANCE module = nullptr) { return Load(MAKEINTRESOURCEW(id), module); }
    BOOL LoadFromFile(const CString& path);
    // These add to it.
    BOOL LoadFromBuffer(const void* data, UINT size);
    BOOL AddFromText(const CString& resource, HINSTANCE module = nullptr); // a name, or a number in decimal or hex

    void RemoveAll();
    void InvertLightness();

    // All pictures side by side in one new bitmap, which the caller deletes.
    HBITMAP ExportToBitmap(double scale = 1, COLORREF background = NoColor, double scaleY = 0);
    // One SVG file with all pictures. Works while CZynSVG::m_bKeepSourceText is on, for pictures loaded with it on.
    // Others are left out, or marked by a dot where placeholders are wanted.
    BOOL Save(const CString& path, BOOL placeholders = FALSE);

    const CZynXmlParseError& GetParseError() const { return m_parseError; } // of the last load

private:
    void ParseSymbols(const CZynXmlNodeList& nodes);

    CZynXmlParseError m_parseError;
};
