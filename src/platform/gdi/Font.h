#pragma once
// A font as device contexts draw with it.

#include <map>
#include <memory>
#include <mutex>
#include <vector>

#include "platform/gdi/DeviceContext.h"
#include "platform/gdi/Text.h"
#include "platform/host/Fonts.h"

namespace platform
{

// The font at one size, in pixels of the device.
struct DeviceFont {
    host::PixelFont* glyphs = nullptr;
    TEXTMETRIC metrics{};
    // The lines' upper edges below the baseline, and their heights.
    int underlineTop = 1, underlineHeight = 1;
    int strikeTop = -4, strikeHeight = 1;
};

class FontObject final : public GdiObject
{
public:
    explicit FontObject(const LOGFONT& record);

    DWORD Type() const override { return OBJ_FONT; }
    int Describe(int size, void* buffer) const override { return DescribeRecord(record, size, buffer); }

    const DeviceFont& At(int height, int width); // as lfHeight and lfWidth, in pixels of the device
    const host::FontFace& Face() const { return *m_face; }

    const LOGFONT record;

private:
    const host::FontFace* m_face;
    std::mutex m_lock;
    std::map<std::pair<int, int>, DeviceFont> m_sizes;
};

// What the device context draws text with, the system's own font where none is selected.
std::shared_ptr<FontObject> SelectedFont(DeviceContext& dc);
const DeviceFont& SizeFor(FontObject& font, const DeviceContext& dc);

// The width in pixels of the device. `extents`, where given, gets the width up to and with each unit of the text.
int MeasureText(const DeviceContext& dc, const DeviceFont& font, std::u16string_view text, int* extents = nullptr);

struct RunOptions {
    const RECT* clip = nullptr;   // device coordinates
    const int* spacing = nullptr; // the width of each unit of the text; without it the glyphs' own widths
    bool rightToLeft = false;
};
// Draws one line whose pen starts at a point of the baseline, in device coordinates. Returns its width.
int DrawRun(DeviceContext& dc, FontObject& font, std::u16string_view text, POINT pen, const RunOptions& options);
// Where such a line begins in a mirrored device context, counted from the left: it keeps its place and can be read.
POINT UprightStart(const DeviceContext& dc, const DeviceFont& font, std::u16string_view text, POINT pen,
                   const RunOptions& options);

// Adds the line's outlines to the path that is open, where DrawRun would draw it.
void RecordRun(DeviceContext& dc, FontObject& font, std::u16string_view text, POINT pen, const RunOptions& options);

// As DrawRun, from the upper left corner of the text's cell, and with its background where the device context wants
// one.
int DrawCell(DeviceContext& dc, FontObject& font, std::u16string_view text, POINT corner, const RunOptions& options);

// Fills a rectangle that lies at the text's place: `rect` is given as if the text ran to the right from (0, 0).
void FillAlongText(DeviceContext& dc, const DeviceFont& font, POINT corner, const RECT& rect, const RECT* clip,
                   COLORREF color);

// Lengths of the device in the device context's units.
int ToLogicalWidth(const DeviceContext& dc, int width);
int ToLogicalHeight(const DeviceContext& dc, int height);

}
