/*
 * Runs brushes, text formats, stroke styles and images through the life of the managers that build
 * their native objects. A resource is a value of its own: a manager's Create call gives it a
 * native object, a real change or the manager's death takes that away, and IsNull tells which
 * state it is in. Store and Load push SerializeData through an in-memory archive, so a test can
 * count the bytes, alter them or read them into another resource.
 */
#include "graphics/ZynGraphicsManager.h"
#include "support/Support.h"

namespace
{

std::unique_ptr<CZynGraphicsManager> Manager(int kind = ZynGraphicsD2D)
{
    return std::unique_ptr<CZynGraphicsManager>(CZynGraphicsManager::CreateManager(kind, FALSE));
}

// What storing the resource writes.
template <class Resource>
std::vector<BYTE> Store(Resource& resource)
{
    CMemFile file;
    CArchive archive(&file, CArchive::store);
    resource.SerializeData(archive);
    // The archive buffers what it writes, so it has to be closed before the file's length is
    // taken.
    archive.Close();
    std::vector<BYTE> bytes(size_t(file.GetLength()));
    file.SeekToBegin();
    file.Read(bytes.data(), UINT(bytes.size()));
    return bytes;
}

// The file works directly on the memory of `bytes`, which is taken by value: the caller's vector
// stays as it was, and the copy outlives both file and archive. What SerializeData throws goes on
// to the caller.
template <class Resource>
void Load(Resource& resource, std::vector<BYTE> bytes)
{
    CMemFile file(bytes.data(), UINT(bytes.size()));
    CArchive archive(&file, CArchive::load);
    resource.SerializeData(archive);
}

}

TEST(ResourcesTest, MayDieBeforeAndAfterTheirManagers)
{
    CZynBrush brush(CZynColor(1, 0, 0));
    CZynTextFormat format(u"Segoe UI", 12);
    {
        auto first = Manager();
        auto second = Manager(ZynGraphicsGDI);
        // Declared after the managers, so it dies before them, while `brush` and `format` outlive
        // both.
        CZynBrush local(CZynColor(0, 1, 0));
        for (auto* manager : {first.get(), second.get()}) {
            EXPECT_TRUE(manager->CreateBrush(brush));
            EXPECT_TRUE(manager->CreateBrush(local));
            EXPECT_TRUE(manager->CreateTextFormat(format));
        }
        EXPECT_NE(first->CreateBrush(brush), second->CreateBrush(brush)); // each has its own
        // The brush was realized by both managers. When one dies, only that one's native object
        // goes, and the brush turns to the other.
        first = nullptr;
        EXPECT_EQ(brush.GetManager(), second.get());
        brush.SetOpacity(0.5); // reaches the manager that is left
    }
    EXPECT_FALSE(brush.GetManager());
    EXPECT_TRUE(brush.IsNull());
    // A brush without a manager can be realized again. This temporary manager dies at the end of
    // the statement, once more before the brush.
    EXPECT_TRUE(Manager()->CreateBrush(brush));
}

TEST(ResourcesTest, OffscreenManagerMayOutliveItsParent)
{
    auto parent = Manager();
    CBitmap bitmap;
    std::unique_ptr<CZynGraphicsManager> child(parent->CreateOffscreenManagerEx({0, 8, 0, 8}, &bitmap));
    ASSERT_TRUE(child);
    CZynBrush brush(CZynColor(1, 0, 0));
    EXPECT_EQ(parent->CreateBrush(brush), child->CreateBrush(brush)); // one family, one native object
    EXPECT_TRUE(child->IsSameRootManager(parent.get()));
    // From here on the child has to work alone: its link to the parent must be cleared, and the
    // native brush the two share must still be usable for the fill below.
    parent = nullptr;
    EXPECT_FALSE(child->GetParentManager());
    child->FillRectangle({0, 8, 0, 8}, brush);
    child = nullptr;
    // The bitmap belongs to the caller, so the end of the manager that drew on it must not delete
    // it.
    EXPECT_TRUE(bitmap.GetSafeHandle());
}

TEST(ResourcesTest, BrushesDifferInTheirGradientsVector)
{
    const std::vector<CZynGradientStop> stops{{CZynColor(1, 0, 0), 0}, {CZynColor(0, 0, 1), 1}};
    CZynBrush across, down, turned;
    across.SetLinearGradient(stops, {0, 0, 0}, {100, 0, 0});
    down.SetLinearGradient(stops, {0, 0, 0}, {0, 100, 0});
    CZynMatrix matrix;
    matrix.SetRotate(45);
    turned.SetLinearGradient(stops, {0, 0, 0}, {100, 0, 0}, {matrix});
    // Stops and starting point are the same in all three. `down` differs from `across` only in its
    // end point, `turned` only in its matrix, so the comparison has to look at both.
    EXPECT_FALSE(across.IsEqual(down));
    EXPECT_FALSE(across.IsEqual(turned));
    across.CopyFrom(turned);
    EXPECT_TRUE(across.IsEqual(turned));
}

TEST(ResourcesTest, ChangesDropTheNativeObject)
{
    auto manager = Manager();
    CZynBrush brush(CZynColor(1, 0, 0));
    manager->CreateBrush(brush);
    brush.SetColor(CZynColor(1, 0, 0));
    EXPECT_FALSE(brush.IsNull()); // nothing changed
    const std::vector<BYTE> stored = Store(brush);
    EXPECT_EQ(stored.size(), 88u);
    CZynBrush other(CZynColor(0, 0, 1), CZynColor(0, 1, 0), ZynGradientBevel, 0.5);
    // Unlike setting the same color again, loading other values has to drop the native object made
    // above, or the brush would go on painting in red.
    Load(brush, Store(other));
    EXPECT_TRUE(brush.IsNull());
    EXPECT_TRUE(brush.IsEqual(other));

    CZynStrokeStyle style;
    manager->CreateStrokeStyle(style);
    style.SetCustomDashes({1, 2, 3, 4});
    EXPECT_TRUE(style.IsNull());
    // 28 bytes of fixed fields, a 16-bit count and four dashes of 4 bytes each, 46 in all.
    EXPECT_EQ(Store(style).size(), 28u + 2 + 16);
    CZynStrokeStyle loaded;
    Load(loaded, Store(style));
    EXPECT_TRUE(loaded.IsEqual(style));
}

TEST(ResourcesTest, StoredCountsAreNotTrusted)
{
    CZynStrokeStyle style;
    std::vector<BYTE> bytes = Store(style);
    // With no dashes the count is the last two bytes, at 28 and 29. 0xFFFF there announces the
    // longer count appended next, 0x7FFFFFFF, with only two bytes of data behind it. Loading must
    // fail with an exception instead of believing the number. MFC throws its exceptions as
    // pointers, hence the type.
    bytes[28] = bytes[29] = 0xFF; // a 32-bit count follows
    bytes.insert(bytes.end(), {0xFF, 0xFF, 0xFF, 0x7F, 0, 0});
    EXPECT_THROW(Load(style, bytes), CArchiveException*);

    CMemFile file;
    // Read as little-endian this is 0xFFFE, or 65534 points, the largest count that does without
    // the 32-bit form. Only three bytes follow.
    BYTE huge[] = {0xFE, 0xFF, 1, 2, 3};
    file.Write(huge, sizeof huge);
    file.SeekToBegin();
    CArchive archive(&file, CArchive::load);
    CZynPointsArray points;
    EXPECT_THROW(points.Serialize(archive), CArchiveException*);
}

TEST(ResourcesTest, ImageCopiesKeepTheirPicture)
{
    auto manager = Manager();
    CZynImage drawn;
    {
        std::unique_ptr<CZynGraphicsManager> offscreen(manager->CreateOffscreenManager({0, 6, 0, 4}, &drawn));
        ASSERT_TRUE(offscreen);
        offscreen->FillRectangle({0, 6, 0, 4}, CZynBrush(CZynColor(1, 0, 0)));
    }
    // Copying an image onto itself must not clear the picture before it is read.
    drawn.CopyFrom(drawn);
    EXPECT_EQ(drawn.GetSize(), CZynSize(6, 4));
    const CZynImage copy(drawn);
    drawn.Clear();
    EXPECT_TRUE(drawn.IsEmpty());
    EXPECT_EQ(copy.GetSize(), CZynSize(6, 4));

    CZynImage buffer;
    const BYTE data[] = {1, 2, 3};
    // The same for an image that holds raw bytes: emptying the source must leave the copy its own
    // three.
    buffer.SetBuffer(data, 3);
    const CZynImage second(buffer);
    buffer.SetBuffer(nullptr, 0);
    ASSERT_EQ(second.GetBufferLength(), 3u);
    EXPECT_EQ(second.GetBuffer()[2], 3);
}

TEST(ResourcesTest, TextFormatsKnowTheirCharacterSet)
{
    struct Case {
        LPCTSTR locale;
        int charSet;
    };
    // The script in the locale counts as well as the language: Serbian in Latin script gives 238,
    // Uzbek in Cyrillic the same 204 as Russian. The unknown "x" and the empty locale both end at
    // 1.
    for (const Case& c : {Case{u"ru-RU", 204}, Case{u"zh-TW", 136}, Case{u"sr-Latn-RS", 238}, Case{u"uz-Cyrl-UZ", 204},
                          Case{u"zh-Hans", 1}, Case{u"fil-PH", 0}, Case{u"pt-BR", 0}, Case{u"x", 1}, Case{u"", 1}})
        EXPECT_EQ(CZynTextFormat(u"Arial", 10, 400, 0, c.locale).GetCharSet(), c.charSet) << CStringA(c.locale);
}

TEST(ResourcesTest, FontsScaleAndComeBack)
{
    CZynTextFormat format(u"Arial", 10);
    format.ScaleFontSize(2);
    EXPECT_EQ(format.GetFontSize(), 20);
    // Each factor applies to the original size, not to the last result: 10 times 3 is 30, not 60.
    // That is why a factor of 1 brings back 10.
    format.ScaleFontSize(3);
    EXPECT_EQ(format.GetFontSize(), 30);
    format.ScaleFontSize(1);
    EXPECT_EQ(format.GetFontSize(), 10);

    LOGFONT font{};
    CZynTextFormat(u"Arial", 12).ToLogFont(font);
    EXPECT_EQ(font.lfHeight, -12);
    // The height is taken over with its sign, so the size comes back as -12 and not as the 12 it
    // began with. Storing and loading must keep the sign too.
    const CZynTextFormat back(font);
    EXPECT_EQ(back.GetFontSize(), -12);
    CZynTextFormat loaded;
    Load(loaded, Store(const_cast<CZynTextFormat&>(back)));
    EXPECT_TRUE(loaded.IsEqual(back));
}
