/*
 * Objects, texts and counts go through CArchive into a CMemFile and back, and the tests compare
 * bytes, restored values and causes of exceptions. Stored returns the bytes of a storing action,
 * Loaded runs a loading action over such bytes, and CauseOf turns an exception into a number.
 * StoredGroup builds the sample that four tests share: a map, one object behind two pointers, a
 * null pointer and a further object of a known class. A change to what Shape or Group stores
 * changes the expected bytes too.
 */
#include <gtest/gtest.h>

#include "platform/base/Archive.h"
#include "platform/base/Collections.h"
#include "platform/system/DateTime.h"
#include "support/Throws.h"

namespace
{

class Shape : public CObject
{
    DECLARE_SERIAL(Shape)
public:
    void Serialize(CArchive& archive) override
    {
        if (archive.IsStoring()) {
            archive << m_name << m_size;
        } else {
            // GetObjectSchema hands out the stored version once and then gives -1, so it has to be
            // kept at the first call.
            m_schema = archive.GetObjectSchema();
            EXPECT_EQ(archive.GetObjectSchema(), UINT(-1));
            archive >> m_name >> m_size;
        }
    }
    CString m_name;
    int m_size = 0;
    UINT m_schema = 0;
};
IMPLEMENT_SERIAL(Shape, CObject, VERSIONABLE_SCHEMA | 3)

class Group : public CObject
{
    DECLARE_SERIAL(Group)
public:
    // m_again is a second pointer to the same shape and owns nothing. That holds after loading
    // too, as the archive gives back one object for both.
    ~Group() override { delete m_first; }
    void Serialize(CArchive& archive) override
    {
        m_map.Serialize(archive);
        if (archive.IsStoring())
            archive << m_first << m_again << m_date;
        else
            archive >> m_first >> m_again >> m_date;
    }
    Shape* m_first = nullptr;
    Shape* m_again = nullptr;
    COleDateTime m_date;
    CMap<UINT, UINT, UINT, UINT> m_map;
};
// Without VERSIONABLE_SCHEMA the stored version has to be exactly 1.
IMPLEMENT_SERIAL(Group, CObject, 1)

std::string Hex(std::string_view bytes)
{
    std::string text;
    // unsigned char keeps the bytes from 0x80 up positive; a signed 0xFF would be widened to
    // ffffffff and not fit into digits.
    for (unsigned char byte : bytes) {
        char digits[4];
        std::snprintf(digits, sizeof digits, "%02x", byte);
        text += digits;
    }
    return text;
}

template <class Store>
std::string Stored(Store store)
{
    CMemFile file;
    CArchive archive(&file, CArchive::store);
    store(archive);
    // Close flushes the buffer; without it the file's length could miss the last bytes.
    archive.Close();
    std::string bytes(size_t(file.GetLength()), '\0');
    file.SeekToBegin();
    file.Read(bytes.data(), UINT(bytes.size()));
    return bytes;
}

// Takes a copy of the bytes, since CMemFile wants writable memory that outlives it. What load
// returns must not point into that copy.
template <class Load>
auto Loaded(std::string bytes, Load load)
{
    CMemFile file(reinterpret_cast<BYTE*>(bytes.data()), UINT(bytes.size()));
    CArchive archive(&file, CArchive::load);
    return load(archive);
}

// What an action throws: the cause of an archive's exception, or -1.
template <class Action>
int CauseOf(Action action)
{
    try {
        action();
    } catch (CArchiveException* exception) {
        int cause = exception->m_cause;
        // The exception was thrown as a pointer and has to be deleted, after its cause is read.
        // Exceptions of other types pass through.
        exception->Delete();
        return cause;
    }
    // Below 0, so that a check for a cause greater than 0 fails when nothing was thrown.
    return -1;
}

std::string StoredGroup()
{
    Group group;
    group.m_first = group.m_again = new Shape;
    group.m_first->m_name = u"A\x20AC";
    group.m_first->m_size = -2;
    group.m_date = COleDateTime(1.5);
    // With the last four bits dropped and 17 buckets, 0x10 gives 1, 0x120 gives 18 % 17 = 1 and
    // 0x20 gives 2.
    for (UINT key : {0x10u, 0x120u, 0x20u}) // the first two share a bucket
        group.m_map[key] = key + 1;
    return Stored([&group](CArchive& archive) {
        archive << &group << static_cast<CObject*>(nullptr);
        // Another address makes this a new object, but its class has been written by now and is
        // stored as a number.
        Shape other;
        archive << &other;
    });
}

}

TEST(ArchiveTest, ObjectsHaveTheirExactBytes)
{
    // Numbers are little-endian, and classes and objects are counted together: class Group is 1,
    // the group 2, class Shape 3, the shape 4. So 0400 points back to the shape, while 0380 is
    // 0x8003, whose high bit says that a new object of class 3 follows. A text starts with fffeff
    // for wide characters, then its length.
    EXPECT_EQ(Hex(StoredGroup()), "ffff"
                                  "0100"
                                  "0500"
                                  "47726f7570" // a new class: schema, name
                                  "0300"       // the map: newest first in each bucket
                                  "20010000"
                                  "21010000"
                                  "10000000"
                                  "11000000"
                                  "20000000"
                                  "21000000"
                                  "ffff"
                                  "0300"
                                  "0500"
                                  "5368617065" // object 4 of class 3
                                  "fffeff02"
                                  "4100ac20"
                                  "feffffff"
                                  "0400" // the same object again
                                  "00000000"
                                  "000000000000f83f"
                                  "0000" // no object
                                  "0380"
                                  "fffeff00"
                                  "00000000"); // another object of class 3
}

TEST(ArchiveTest, ObjectsComeBackAndSavingTwiceGivesTheSame)
{
    std::string bytes = StoredGroup();
    std::unique_ptr<Group> group(Loaded(bytes, [](CArchive& archive) {
        Group* group;
        archive >> group;
        return group;
    }));
    EXPECT_EQ(group->m_first, group->m_again);
    EXPECT_EQ(group->m_first->m_name, u"A\x20AC");
    // The version comes back without the VERSIONABLE_SCHEMA bit.
    EXPECT_EQ(group->m_first->m_schema, 3u);
    EXPECT_EQ(group->m_date, COleDateTime(1.5));
    // Loading turns the order within a bucket round, as it always has; the second time it is back.
    std::string second = Stored([&group](CArchive& archive) { archive << group.get(); });
    std::unique_ptr<Group> again(Loaded(second, [](CArchive& archive) {
        Group* group;
        archive >> group;
        return group;
    }));
    // The bytes hold 0x120 before 0x10, so on loading 0x10 becomes the newest and is stored first;
    // a further round restores the order. StoredGroup also wrote a null pointer and a shape behind
    // the group, hence the comparison with the first part alone.
    EXPECT_EQ(Stored([&again](CArchive& archive) { archive << again.get(); }), bytes.substr(0, second.size()));
}

TEST(ArchiveTest, EveryTruncationEndsInAnException)
{
    std::string bytes = StoredGroup();
    for (size_t length = 0; length < bytes.size(); ++length) {
        // Lives outside the action, so that objects read before the exception are freed. Three
        // reads match what StoredGroup wrote; with fewer, cuts near the end would go unnoticed.
        std::unique_ptr<CObject> kept[3];
        EXPECT_GT(CauseOf([&] {
                      Loaded(bytes.substr(0, length), [&kept](CArchive& archive) {
                          for (auto& object : kept)
                              object.reset(archive.ReadObject(nullptr));
                          return 0;
                      });
                  }),
                  0)
            << length;
    }
}

TEST(ArchiveTest, WhatDoesNotBelongIsRefused)
{
    auto readShape = [](std::string bytes) {
        return CauseOf([&bytes] {
            Loaded(bytes, [](CArchive& archive) {
                delete archive.ReadObject(RUNTIME_CLASS(Shape));
                return 0;
            });
        });
    };
    // Takes int because 0xFF in a list of char would be a narrowing conversion.
    auto bytes = [](std::initializer_list<int> list) { return std::string(list.begin(), list.end()); };
    EXPECT_EQ(readShape(StoredGroup()), CArchiveException::badClass);
    EXPECT_EQ(readShape(bytes({0xFF, 0xFF, 0, 0, 4, 0, 'N', 'o', 'n', 'e'})), CArchiveException::badClass);
    // A class that can't be stored, an object's number that is none, a class's number taken for an object's.
    EXPECT_EQ(readShape(bytes({0xFF, 0xFF, 0, 0, 5, 0, 'C', 'F', 'i', 'l', 'e'})), CArchiveException::badClass);
    // A fresh archive has not given out a number 9. With the high bit, as 0x8009, it means class
    // 9, which doesn't exist either.
    EXPECT_EQ(readShape(bytes({9, 0})), CArchiveException::badIndex);
    EXPECT_EQ(readShape(bytes({9, 0x80})), CArchiveException::badIndex);
    // A strict class refuses another version.
    EXPECT_EQ(readShape(bytes({0xFF, 0xFF, 9, 0, 5, 0, 'G', 'r', 'o', 'u', 'p'})), CArchiveException::badSchema);
}

TEST(ArchiveTest, StoredCountsAreHeldAgainstWhatIsThere)
{
    // FFFF as a count announces four more bytes, here 0x7FFFFFFF. The archive has to report the
    // end of the file; a failed allocation would throw another type, which CauseOf doesn't catch.
    std::string huge = "\xFF\xFF\xFF\xFF\xFF\x7F";
    EXPECT_EQ(CauseOf([&] {
                  Loaded(huge, [](CArchive& archive) {
                      CStringArray texts;
                      texts.Serialize(archive);
                      return 0;
                  });
              }),
              CArchiveException::endOfFile);
    EXPECT_EQ(CauseOf([&] {
                  // A text's length starts with one byte: FF leads on to two bytes, and FFFF there
                  // to four.
                  Loaded("\xFF\xFF\xFF\xFF\xFF\xFF\x7F", [](CArchive& archive) {
                      CString text;
                      archive >> text;
                      return 0;
                  });
              }),
              CArchiveException::endOfFile);
}

TEST(ArchiveTest, TextsOfEveryLengthAndWidth)
{
    // The lengths lie at the edges of the format: up to 254 takes one byte, up to 0xFFFD three
    // with the FF in front, longer ones seven. 0xFFFE can't be a two-byte length, as it is part of
    // the mark for wide text.
    for (int length : {0, 1, 254, 255, 0xFFFD, 0xFFFE, 0xFFFF, 70000}) {
        CString text(u'\x20AC', length);
        CStringA narrow('x', length);
        std::string bytes = Stored([&](CArchive& archive) { archive << text << narrow; });
        Loaded(bytes, [&](CArchive& archive) {
            CString first, second;
            archive >> first >> second;
            EXPECT_EQ(first, text) << length;
            EXPECT_EQ(second, CString(narrow)) << length;
            EXPECT_EQ(archive.GetBytesLeft(), 0u);
            return 0;
        });
    }
}

TEST(ArchiveTest, LoadingLeavesTheFileWhereItStopped)
{
    CMemFile file;
    file.Write("abcdefgh", 8);
    file.SeekToBegin();
    {
        CArchive archive(&file, CArchive::load);
        short two;
        archive >> two;
        EXPECT_EQ(archive.GetBytesLeft(), 6u);
    }
    // The archive may have read ahead into its buffer; when destroyed it has to set the file back
    // to the first byte it didn't hand out.
    EXPECT_EQ(file.GetPosition(), 2u);
}

TEST(ArchiveTest, AFullDiskIsNoSuccess)
{
    CFile full(u"/dev/full", CFile::modeWrite);
    EXPECT_TRUE(Throws<CFileException>([&full] {
        // Nothing closes the archive, so an error that shows up at its last write has to leave
        // through the destructor.
        CArchive archive(&full, CArchive::store);
        archive << 1;
    }));
}
