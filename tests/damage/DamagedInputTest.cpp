// Whatever reads data from outside gets it damaged. Nothing is asked of the result but that the program goes on, soon.
// A reader joins in with a line.
#include <cstring>
#include <fstream>

#include "core/ZynTagParser.h"
#include "core/ZynToolTipParams.h"
#include "core/ZynXmlDocument.h"
#include "drawing/ZynControlRenderer.h"
#include "drawing/ZynImageStrip.h"
#include "drawing/ZynPngBitmap.h"
#include "editor/ZynEditCtrl.h"
#include "gallery/SvgPictures.h"
#include "graphics/ZynBrush.h"
#include "graphics/ZynImage.h"
#include "graphics/ZynStrokeStyle.h"
#include "graphics/ZynTextFormat.h"
#include "platform/host/MemoryDesktop.h"
#include "ribbon/description/ZynRibbonXmlModel.h"
#include "support/Damage.h"
#include "support/Support.h"
#include "svg/ZynSVGImage.h"

namespace
{

// For readers that take text instead of bytes. The bytes are treated as UTF-8, even where damage
// has left them invalid.
CString ToText(const std::string& data)
{
    return CString(platform::FromUtf8(data).c_str());
}

// Binary mode keeps each byte as it is. A file that cannot be opened gives an empty string.
std::string ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

CString WriteFile(const std::string& name, const std::string& data)
{
    // The process number keeps test programs that run side by side out of each other's files.
    // Within one program a further call with the same name overwrites the file.
    const std::string path = testing::TempDir() + "panoply-damaged-" + std::to_string(getpid()) + name;
    // The stream is a temporary, so the file is written out and closed at the end of this
    // statement, before anyone opens the path.
    std::ofstream(path, std::ios::binary) << data;
    return CString(platform::paths::FromNative(path).c_str());
}

// 16 x 16 pixels of a window.
std::string PngPicture()
{
    const std::string path = testing::TempDir() + "panoply-sound-" + std::to_string(getpid()) + ".png";
    test::TakeArea({0, 0, 16, 16}).Save(path);
    std::string data = ReadFile(path);
    std::remove(path.c_str());
    return data;
}

std::string BmpPicture()
{
    // The length is given because the string contains zero bytes, and without it the text would
    // end at the first one.
    std::string data("BM\x36\x03\0\0\0\0\0\0\x36\0\0\0\x28\0\0\0\x10\0\0\0\x10\0\0\0\1\0\x18\0\0\0\0\0\0\3\0\0", 38);
    data.resize(54);
    // A row of 16 pixels takes 48 bytes, already a multiple of four, so the rows need no padding.
    data.append(16 * 16 * 3, '\x7f');
    return data;
}

std::string PackedBmpPicture()
{
    std::string data("BM\0\0\0\0\0\0\0\0\x46\0\0\0\x28\0\0\0\x10\0\0\0\x10\0\0\0\1\0\x08\0\1\0\0\0\0\0\0\0", 38);
    // resize fills the gap up to the given offset with zero bytes, here and again before the loop.
    data.resize(46);
    data.append("\4\0\0\0", 4);
    data.resize(70);
    for (int i = 0; i < 8; ++i)
        data.append("\x10\1\0\0\0\3\1\2\3\0\0\2\2\0\4\3\0\0", 18);
    return data.append("\0\1", 2);
}

std::string IcoPicture()
{
    const std::string png = PngPicture();
    std::string data("\0\0\1\0\1\0\x10\x10\0\0\1\0\x20\0????\x16\0\0\0", 22);
    const std::uint32_t size = std::uint32_t(png.size());
    // The four question marks keep the place for the size of the picture, which is known only now.
    // They begin at offset 14.
    std::memcpy(&data[14], &size, sizeof size);
    return data + png;
}

bool ReadPng(const std::string& data)
{
    CZynPngBitmap picture;
    return picture.LoadFromBuffer(reinterpret_cast<const BYTE*>(data.data()), UINT(data.size()));
}

bool ReadPictureFile(const std::string& data)
{
    const CString path = WriteFile("picture", data);
    // One kind that loads is enough, since a good bitmap need not load as an icon, nor an icon as
    // a bitmap.
    bool read = false;
    for (UINT type : {IMAGE_BITMAP, IMAGE_ICON, IMAGE_CURSOR}) {
        const HANDLE image = LoadImageW(nullptr, path, type, 0, 0, LR_LOADFROMFILE);
        read = read || image;
        // DeleteObject does nothing but fail on null, so a bitmap needs no check. Icons and
        // cursors are both freed by DestroyIcon. With hundreds of rounds, handles left behind
        // would add up.
        if (type == IMAGE_BITMAP)
            DeleteObject(image);
        else if (image)
            DestroyIcon(HICON(image));
    }
    // The strip is a second way to read the same file. Its success does not count towards the
    // result.
    CZynImageStrip strip;
    strip.m_sizeImage = CSize(16, 16);
    if (strip.LoadFromFile(path))
        DestroyIcon(strip.ExtractIcon(0));
    return read;
}

bool ReadSvg(const std::string& data)
{
    CZynSVGImage picture;
    if (!picture.LoadFromBuffer(data.data(), UINT(data.size())))
        return false;
    // Drawing works on parts of the picture that loading may have merely stored, so damage can
    // take effect here first. The second drawing has another size and a colour.
    DeleteObject(picture.ExportToBitmapAtSize({48, 48}));
    picture.ConvertToMonochrome();
    DeleteObject(picture.ExportToBitmapAtSize({20, 32}, RGB(255, 0, 0)));
    return true;
}

bool ReadXml(const std::string& data)
{
    CZynXmlDocument document;
    return document.LoadFromBuffer(data.data(), UINT(data.size()));
}

// Offers the same text to a row of parsers. The brush alone decides the result; the others are run
// to see that they return.
bool ReadTags(const std::string& data)
{
    const CString text = ToText(data);
    CZynBrush brush;
    const bool read = CZynTagParser::ParseBrush(text, brush);
    CZynTextFormat format;
    CZynTagParser::ParseTextFormat(text, format);
    CZynStrokeStyle stroke;
    CZynTagParser::ParseStrokeStyle(text, stroke);
    CZynImage image;
    CZynTagParser::ParseImage(text, image);
    CZynControlRenderer renderer;
    CZynTagParser::ParseRenderer(text, renderer, 0);
    CZynToolTipParams toolTip;
    CZynTagParser::ParseToolTipParams(text, toolTip);
    return read;
}

bool ReadRibbon(const std::string& data)
{
    CZynRibbonXmlModel model;
    return model.FromTag(ToText(data));
}

// The parent window is a member, and members are built before the body of the constructor runs, so
// it is there when Create needs it.
struct Editor : CZynEditCtrl {
    void OnOperationFailed(DWORD) override {} // no box
    Editor()
    {
        Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 400, 300), CWnd::FromHandle(window), 1);
        EnableOutlining(TRUE);
    }
    test::TestWindow window;
};

// Loaded, pasted and edited a little.
bool ReadText(const std::string& data)
{
    Editor editor;
    // The file reads straight from the memory of data without a copy, so data must outlive it. The
    // cast is needed because CMemFile takes a pointer to writable bytes.
    CMemFile file(reinterpret_cast<BYTE*>(const_cast<char*>(data.data())), UINT(data.size()));
    const bool read = editor.LoadText(&file);
    // The same bytes come in a second time by way of the clipboard, then a few keys and an undo
    // work on the result.
    platform::host::Memory().SetClipboard({{"text/plain;charset=utf-8", {data.begin(), data.end()}}});
    editor.Paste();
    for (int key : {VK_NEXT, VK_BACK, VK_RETURN, VK_UP, VK_DELETE})
        editor.SendMessage(WM_KEYDOWN, WPARAM(key));
    editor.Undo();
    test::Settle();
    return read;
}

bool ReadEditorSettings(const std::string& data)
{
    Editor editor;
    const bool read = editor.LoadXMLSettingsFromBuffer(ToText(data));
    // Settings take effect when there is text to colour. This one has both kinds of comment, a
    // string, a character and a link.
    editor.SetWindowText(u"/* a */ int main() { // b\n  return \"x\" + 'c'; }\n<a href='http://example.org'>");
    test::Settle();
    return read;
}

constexpr const char* Tags =
    "<BRUSH><COLOR>10,20,30,0.5</COLOR><GRADIENT_TYPE>3</GRADIENT_TYPE><FINISH>1,2,3</FINISH></BRUSH>"
    "<FONT_FAMILY>Arial</FONT_FAMILY><FONT_SIZE>12.5</FONT_SIZE><SIZE>16,16</SIZE><RECT>1,2,30,40</RECT>"
    "<DASHES>1,2,3</DASHES><ID_RES>100</ID_RES><CORNERS>2,2,2,2</CORNERS><MARGINS>1,1,1,1</MARGINS>";
constexpr const char* Ribbon =
    "<ZYN_RIBBON><HEADER></HEADER><RIBBON_BAR><CATEGORIES><CATEGORY><ELEMENT_NAME>Category</ELEMENT_NAME><NAME>Home</"
    "NAME>"
    "<PANELS><PANEL><NAME>Font</NAME><ELEMENTS><ELEMENT><ELEMENT_NAME>Button</ELEMENT_NAME><ID><VALUE>100</VALUE></ID>"
    "<TEXT>Bold</TEXT><KEYS>B</KEYS></ELEMENT><ELEMENT><ELEMENT_NAME>Button_Palette</ELEMENT_NAME><ICON_WIDTH>32"
    "</ICON_WIDTH></ELEMENT></ELEMENTS></PANEL></PANELS></CATEGORY></CATEGORIES></RIBBON_BAR></ZYN_RIBBON>";
constexpr const char* Code =
    "class A\r\n{\r\n\tvoid f() { return; } // done\r\n\t/* a\r\n\tb */\r\n};\r\n#region \xc3\xa4\n";
// Serves two readers: Xml takes it as a plain document and EditorSettings as settings.
constexpr const char* Settings =
    "<CodeColorSettings><Blocks><Block Open=\"/*\" Close=\"*/\" Color=\"0,128,0\"/></Blocks><Words>"
    "<Word Color=\"0,0,255\">int return</Word></Words></CodeColorSettings>";

// One line in the table below for each kind of input, giving the function that reads it and the
// intact samples that damage starts from.
struct Reader {
    // Becomes part of the test's name, so it may hold only letters, digits and underscores and
    // must not occur twice.
    const char* name;
    bool (*read)(const std::string&);
    // A function and not a list, so that pictures are made when the test runs and not while the
    // table is being set up.
    std::function<std::vector<std::string>()> samples;
    // Handed on to the damager along with the sample.
    bool isText;
    // Set for each reader on its own: 600 where files are written and loaded several times over,
    // up to 20000 for those that work in memory.
    int rounds;
};

const Reader readers[] = {
    {"Png", &ReadPng, [] { return std::vector{PngPicture()}; }, false, 20000},
    {"PictureFiles", &ReadPictureFile,
     [] {
         return std::vector{PngPicture(), BmpPicture(), PackedBmpPicture(), IcoPicture()};
     },
     false, 600},
    {"Svg", &ReadSvg,
     [] {
         return std::vector<std::string>{gallery::Folder, gallery::Search, gallery::Bell};
     },
     true, 3000},
    {"Xml", &ReadXml,
     [] {
         return std::vector<std::string>{gallery::Folder, Settings};
     },
     true, 20000},
    {"Tags", &ReadTags, [] { return std::vector<std::string>{Tags}; }, true, 20000},
    {"Ribbon", &ReadRibbon, [] { return std::vector<std::string>{Ribbon}; }, true, 20000},
    {"Text", &ReadText, [] { return std::vector<std::string>{Code}; }, true, 1000},
    {"EditorSettings", &ReadEditorSettings, [] { return std::vector<std::string>{Settings}; }, true, 1000},
};

class DamagedInputTest : public testing::TestWithParam<Reader>
{
};

TEST_P(DamagedInputTest, IsSurvived)
{
    test::Damager damager;
    const Reader& reader = GetParam();
    const std::vector<std::string> samples = reader.samples();
    // The intact samples must be readable first. Otherwise the damaged ones might be turned away
    // at the first step, and surviving them would prove little.
    for (const std::string& sample : samples)
        ASSERT_TRUE(reader.read(sample)) << sample;
    for (int round = 0; round < reader.rounds; ++round) {
        // Each round starts again from an intact sample, so damage does not pile up from round to
        // round.
        const std::string data = damager.Damage(samples[size_t(damager.Below(int(samples.size())))], reader.isText);
        const auto start = std::chrono::steady_clock::now();
        reader.read(data);
        // The limit catches input that makes a reader crawl, such as a damaged size or count. The
        // data is printed with the failure so that the case can be tried again.
        ASSERT_LT(std::chrono::steady_clock::now() - start, std::chrono::seconds(10)) << data;
    }
}

INSTANTIATE_TEST_SUITE_P(DamagedInputTest, DamagedInputTest, testing::ValuesIn(readers),
                         [](const auto& info) { return info.param.name; });

}
