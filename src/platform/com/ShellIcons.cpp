// Names, kinds, icons and thumbnails of files.
#include <sys/stat.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <iterator>
#include <map>
#include <mutex>
#include <unordered_map>

#include "platform/com/ShellItems.h"
#include "platform/gdi/Gdi.h"
#include "platform/gdi/Icons.h"
#include "platform/gdi/ImageLists.h"
#include "platform/gdi/Scaler.h"
#include "platform/host/FileTypes.h"
#include "platform/host/VectorPictures.h"
#include "platform/system/Paths.h"
#include "platform/system/Settings.h"
#include "platform/system/Time.h"

using namespace platform;

namespace
{

// Answers the shell's questions about a file: its name, its type, its icon and a small picture of
// it. SHGetFileInfoW turns a path or an item-id list into attributes, then a file type, then an
// icon number. That number is good for each of the five image lists, because one table of icon
// names fills them all in the same order. The lists are made when first asked for and made anew
// when the resolution changes, while the numbers stay as they were. Thumbnails go another way:
// SHCreateItemFromIDList makes an object that decodes and shrinks the picture when its GetImage is
// called.
constexpr int ListCount = 5;
constexpr int OverlayShared = 1, OverlayLink = 2, OverlayBoth = 3;

// The system's image lists: the same icons in the same order, in five sizes.
class SystemIcons
{
public:
    static SystemIcons& Get()
    {
        static SystemIcons icons;
        return icons;
    }

    // Gives null for a number outside 0 to 4. A list made late, or made again, is filled from
    // m_icons from the start, so a number handed out earlier still means the same icon in it.
    HIMAGELIST List(int which)
    {
        FollowResolution();
        if (which < 0 || which >= ListCount)
            return nullptr;
        if (!m_lists[which]) {
            m_lists[which] = ImageList_Create(SizeOf(which), SizeOf(which), ILC_COLOR32 | ILC_MIRROR, 16, 16);
            for (const auto& [icon, generic] : m_icons)
                Add(which, icon, generic);
            // The overlays point at images 0 and 1, the two emblems that m_icons starts with. The
            // third overlay shows the link emblem as well.
            ImageList_SetOverlayImage(m_lists[which], 0, OverlayShared);
            ImageList_SetOverlayImage(m_lists[which], 1, OverlayLink);
            ImageList_SetOverlayImage(m_lists[which], 1, OverlayBoth);
        }
        return m_lists[which];
    }

    // The number is the icon's place in m_icons, taken before the icon is appended. The first file
    // icon gets 2, as the emblems hold 0 and 1. A new icon must go into each list that exists
    // already, or the lists would no longer agree; those not made yet catch up in List.
    int IndexOf(const host::FileType& type)
    {
        FollowResolution();
        auto [place, isNew] = m_indexes.emplace(type.icon, int(m_icons.size()));
        if (isNew) {
            m_icons.emplace_back(type.icon, type.genericIcon);
            for (int which = 0; which < ListCount; ++which)
                if (m_lists[which])
                    Add(which, type.icon, type.genericIcon);
        }
        return place->second;
    }

private:
    SystemIcons() = default;

    // The old lists stay, since windows may still show them.
    void FollowResolution()
    {
        // The exchange stores the new value and compares the old one in a single step. On the
        // first call m_dpi is 0, so this clears lists that are empty anyway.
        if (const UINT dpi = GetDpiForSystem(); std::exchange(m_dpi, dpi) != dpi)
            std::fill(std::begin(m_lists), std::end(m_lists), nullptr);
    }
    // In pixels, by the metrics of the moment. The extra large size is one and a half times the
    // normal one: 32 gives 48.
    static int SizeOf(int which)
    {
        switch (which) {
        case SHIL_SMALL:
        case SHIL_SYSSMALL: return GetSystemMetrics(SM_CXSMICON);
        case SHIL_EXTRALARGE: return GetSystemMetrics(SM_CXICON) * 3 / 2;
        case SHIL_JUMBO: return 256;
        default: return GetSystemMetrics(SM_CXICON);
        }
    }
    // Appends one image, so calls must come in the order of m_icons. The image list keeps its own
    // copy, which is why the icon can be destroyed right after.
    void Add(int which, const std::string& icon, const std::string& generic)
    {
        int size = SizeOf(which);
        HICON made = CreateIconFromPixels(host::FileIcon(icon, generic, size).data(), size, size);
        ImageList_AddIcon(m_lists[which], made);
        DestroyIcon(made);
    }

    // Entries are only ever appended. Removing or moving one would change what the numbers already
    // given to callers stand for.
    std::vector<std::pair<std::string, std::string>> m_icons = {{"panoply-emblem-shared", ""},
                                                                {"panoply-emblem-link", ""}};
    std::unordered_map<std::string, int> m_indexes;
    HIMAGELIST m_lists[ListCount] = {};
    UINT m_dpi = 0; // that they are for
};

// Finding out what a file is may take a look into it: lists ask again and again while they are sorted.
host::FileType TypeOf(const std::u16string& path, shell::Kind kind, bool isFolder)
{
    // Places have fixed types and folders all share one, so neither needs a look at the disk nor
    // room in the table.
    switch (kind) {
    case shell::Kind::Home: return {u"Folder", "user-home", "folder"};
    case shell::Kind::Computer: return {u"Computer", "computer", "computer"};
    case shell::Kind::Medium: return {u"Medium", "drive-removable-media", "drive"};
    default: break;
    }
    if (isFolder)
        return {u"Folder", "folder", "folder"};
    constexpr DWORD Fresh = 5000;
    constexpr size_t Most = 50000;
    static std::unordered_map<std::u16string, host::FileType> known;
    static DWORD since = 0;
    // The whole table is dropped five seconds after it was last emptied, so a changed file shows
    // its new type soon. The unsigned difference stays right when the tick count wraps round to 0.
    if (GetTickCount() - since > Fresh || known.size() > Most) {
        known.clear();
        since = GetTickCount();
    }
    auto [place, isNew] = known.try_emplace(path);
    if (isNew)
        place->second = host::TypeOfFile(path);
    return place->second;
}

// Cuts what does not fit and always ends the text: with a size of 80, a text of 100 characters
// leaves 79 and a zero at index 79. The size must be at least 1.
void CopyText(std::u16string_view text, LPWSTR target, size_t size)
{
    target[text.copy(target, size - 1)] = 0;
}

class Picture final : public ComObject<IShellItemImageFactory>
{
public:
    explicit Picture(std::u16string path) : m_path(std::move(path)) {}
    HRESULT GetImage(SIZE size, int flags, HBITMAP* bitmap) override;

private:
    std::u16string m_path;
};

// Fails for whatever is not a regular file of an image type up to 64 MiB. The cheap tests come
// first, so that nothing big or strange is read into memory. The flags are ignored.
HRESULT Picture::GetImage(SIZE size, int, HBITMAP* bitmap)
{
    *bitmap = nullptr;
    constexpr off_t Largest = 64 << 20;
    std::string native = paths::ToNative(m_path);
    struct stat status {
    };
    if (size.cx <= 0 || size.cy <= 0 || stat(native.c_str(), &status) || !S_ISREG(status.st_mode) ||
        status.st_size > Largest || host::TypeOfFile(m_path).genericIcon.find("image") == std::string::npos)
        return E_FAIL;
    std::ifstream file(native, std::ios::binary);
    std::vector<char> bytes{std::istreambuf_iterator<char>(file), {}};
    host::DecodedPicture picture;
    if (!host::DecodePicture(reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size(), picture) ||
        picture.width <= 0 || picture.height <= 0)
        return E_FAIL;
    // The smaller ratio keeps the proportions, and the limit of 1 keeps small pictures from being
    // blown up. A picture of 4000 by 3000 for a box of 256 by 256 gets the scale 0.064 and becomes
    // 256 by 192. A very flat one still keeps one row.
    double scale = std::min({double(size.cx) / picture.width, double(size.cy) / picture.height, 1.0});
    int width = std::max(int(picture.width * scale + 0.5), 1), height = std::max(int(picture.height * scale + 0.5), 1);
    BITMAPINFO info{};
    info.bmiHeader.biSize = sizeof(BITMAPINFOHEADER);
    info.bmiHeader.biWidth = width;
    // A negative height puts the top row first, the order in which the loop below writes.
    info.bmiHeader.biHeight = -height;
    info.bmiHeader.biPlanes = 1;
    info.bmiHeader.biBitCount = 32;
    void* bits = nullptr;
    HBITMAP made = CreateDIBSection(nullptr, &info, DIB_RGB_COLORS, &bits, nullptr, 0);
    if (!made || !bits)
        return E_OUTOFMEMORY;
    static_assert(sizeof(rows::Pixel) == sizeof(std::uint32_t));
    PixelSource source{reinterpret_cast<const rows::Pixel*>(picture.pixels.data()), picture.width};
    Scaler scaler(source, {0, 0}, {picture.width, width, false, 0, width}, {picture.height, height, false, 0, height},
                  Scaling::Smooth);
    auto* target = static_cast<std::uint32_t*>(bits);
    // At 32 bits a pixel the rows have no padding, so the next one starts exactly width pixels on.
    for (int y = 0; y < height; ++y, target += width) {
        scaler.Row(y, reinterpret_cast<rows::Pixel*>(target));
        for (int x = 0; x < width; ++x) {
            // Divides the colours by their alpha: a channel of 64 at alpha 128 becomes 64 * 255 /
            // 128 = 127. Where alpha is 0 nothing is divided and the pixel becomes 0.
            std::uint32_t pixel = target[x], alpha = pixel >> 24, straight = alpha << 24;
            for (int shift = 0; alpha && shift < 24; shift += 8)
                straight |= std::min((pixel >> shift & 255) * 255 / alpha, 255U) << shift;
            target[x] = straight;
        }
    }
    *bitmap = made;
    return S_OK;
}

}

// Hands out the shared list whatever interface is asked for. A size that does not exist gives null
// and E_INVALIDARG.
HRESULT SHGetImageList(int which, REFIID, void** list)
{
    *list = SystemIcons::Get().List(which);
    return *list ? S_OK : E_INVALIDARG;
}

// Each group of flags is answered in turn, and the function returns as soon as nothing more is
// wanted, so cheap questions stay cheap.
DWORD_PTR SHGetFileInfoW(LPCWSTR pathOrList, DWORD, SHFILEINFO* info, UINT size, UINT flags)
{
    if (!pathOrList || !info || size < sizeof(SHFILEINFO))
        return 0;
    bool isList = flags & SHGFI_PIDL;
    auto* list = reinterpret_cast<LPCITEMIDLIST>(pathOrList);
    std::u16string path = isList ? shell::PathOf(list) : std::u16string(pathOrList);
    // A plain path counts as a file here; whether it is a folder comes from its attributes later.
    // An empty list is the desktop.
    shell::Kind kind = !isList                ? shell::Kind::File
                       : shell::IsEmpty(list) ? shell::Kind::Folder
                                              : shell::Read(ILFindLastID(list)).kind;
    if (flags & SHGFI_DISPLAYNAME)
        CopyText(isList ? shell::NameOf(list) : paths::NameOf(path), info->szDisplayName, MAX_PATH);
    // Whoever wants only the name gets it without the disk being touched, even for a file that has
    // gone.
    if (!(flags & ~(SHGFI_DISPLAYNAME | SHGFI_PIDL)))
        return TRUE;
    bool isDesktop = isList && shell::IsEmpty(list); // a place, though it looks like a folder
    // As a place, the desktop gets no rights to be moved, renamed or deleted. The search for
    // subfolders costs a directory scan and is made only if attributes are asked for.
    ULONG attributes = shell::AttributesOf(path, isDesktop ? shell::Kind::Home : kind, flags & SHGFI_ATTRIBUTES);
    if (!attributes)
        return 0; // there is no such file
    if (flags & SHGFI_ATTRIBUTES)
        info->dwAttributes = attributes;
    if (!(flags & (SHGFI_TYPENAME | SHGFI_SYSICONINDEX | SHGFI_ICON)))
        return TRUE;
    host::FileType type = TypeOf(path, kind, attributes & SFGAO_FOLDER);
    if (flags & SHGFI_TYPENAME)
        CopyText(type.description, info->szTypeName, std::size(info->szTypeName));
    if (!(flags & (SHGFI_SYSICONINDEX | SHGFI_ICON)))
        return TRUE;
    // Without SHGFI_SMALLICON the large list is used. The icon number would be the same in either.
    HIMAGELIST images = SystemIcons::Get().List(flags & SHGFI_SMALLICON ? SHIL_SMALL : SHIL_LARGE);
    info->iIcon = SystemIcons::Get().IndexOf(type);
    if (flags & SHGFI_ICON)
        info->hIcon = ImageList_GetIcon(images, info->iIcon, ILD_TRANSPARENT);
    // With SHGFI_SYSICONINDEX the result is the image list itself, otherwise just a sign of
    // success.
    return flags & SHGFI_SYSICONINDEX ? reinterpret_cast<DWORD_PTR>(images) : TRUE;
}

HRESULT SHCreateItemFromIDList(LPCITEMIDLIST list, REFIID iid, void** object)
{
    *object = nullptr;
    if (!list)
        return E_INVALIDARG;
    auto* picture = new Picture(shell::PathOf(list));
    // The caller's reference comes from QueryInterface. Releasing our own afterwards leaves the
    // caller as the only owner, or destroys the object if the interface is unknown.
    HRESULT result = picture->QueryInterface(iid, object);
    picture->Release();
    return result;
}
