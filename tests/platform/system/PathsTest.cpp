#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "platform/platform.h"

namespace fs = std::filesystem;
using namespace platform::paths;

namespace
{

class PathsTest : public testing::Test
{
protected:
    PathsTest()
    {
        char name[] = "/tmp/paths-XXXXXX";
        m_folder = mkdtemp(name);
    }
    ~PathsTest() override { fs::remove_all(m_folder); }

    std::u16string Make(const char* name, const char* content)
    {
        std::ofstream(m_folder / name) << content;
        return Path(name);
    }
    std::u16string Path(const char* name) const { return FromNative((m_folder / name).native()); }
    std::string Read(const char* name) const
    {
        std::ifstream file(m_folder / name);
        return {std::istreambuf_iterator<char>(file), {}};
    }

    fs::path m_folder;
};

}

TEST_F(PathsTest, MovingNeverReplaces)
{
    auto from = Make("from", "new"), to = Make("to", "old");
    EXPECT_FALSE(MoveFileW(from.c_str(), to.c_str()));
    EXPECT_EQ(GetLastError(), ERROR_ALREADY_EXISTS);
    EXPECT_EQ(Read("from") + Read("to"), "newold");
    EXPECT_TRUE(MoveFileW(from.c_str(), Path("other").c_str()));
    EXPECT_EQ(Read("other"), "new");
    EXPECT_FALSE(fs::exists(m_folder / "from"));
    // Another file system, where nothing can be renamed to.
    fs::path far = "/dev/shm/paths-test-" + std::to_string(getpid());
    if (fs::is_directory("/dev/shm")) {
        std::ofstream(far) << "there";
        EXPECT_FALSE(MoveFileW(Path("other").c_str(), FromNative(far.native()).c_str()));
        fs::remove(far);
        EXPECT_TRUE(MoveFileW(Path("other").c_str(), FromNative(far.native()).c_str()));
        EXPECT_EQ(fs::file_size(far), 3u);
        EXPECT_FALSE(fs::exists(m_folder / "other"));
        fs::remove(far);
    }
}

TEST_F(PathsTest, CopyingReplacesOnlyWhenAsked)
{
    auto from = Make("from", "new"), to = Make("to", "old");
    EXPECT_FALSE(CopyFileW(from.c_str(), to.c_str(), TRUE));
    EXPECT_EQ(Read("to"), "old");
    EXPECT_FALSE(CopyFileW(to.c_str(), to.c_str(), FALSE));
    EXPECT_EQ(Read("to"), "old");
    EXPECT_TRUE(CopyFileW(from.c_str(), to.c_str(), FALSE));
    EXPECT_EQ(Read("to"), "new");
    EXPECT_EQ(std::distance(fs::directory_iterator(m_folder), {}), 2);
}

TEST_F(PathsTest, ReadOnlyFilesAreSeenAndKept)
{
    auto file = Make("file", "text");
    EXPECT_EQ(_waccess(file.c_str(), 2), 0);
    SetFileAttributesW(file.c_str(), FILE_ATTRIBUTE_READONLY);
    EXPECT_TRUE(GetFileAttributesW(file.c_str()) & FILE_ATTRIBUTE_READONLY);
    EXPECT_EQ(_waccess(file.c_str(), 2), -1);
    EXPECT_EQ(_waccess(file.c_str(), 4), 0);
    EXPECT_FALSE(DeleteFileW(file.c_str()));
    EXPECT_FALSE(CopyFileW(Make("other", "x").c_str(), file.c_str(), FALSE));
    EXPECT_EQ(Read("file"), "text");
    EXPECT_EQ(GetFileAttributesW(Path("missing").c_str()), INVALID_FILE_ATTRIBUTES);
}

TEST_F(PathsTest, EveryFileNameSurvives)
{
    for (std::string name : {"plain", "Größe 漢字 😀", "stray \xFF\xC3 bytes", "back\\slash:colon"}) {
        EXPECT_EQ(ToNative(FromNative(name)), name);
        std::ofstream(m_folder / name) << "x";
        EXPECT_EQ(GetFileAttributesW(FromNative((m_folder / name).native()).c_str()), FILE_ATTRIBUTE_NORMAL);
    }
}

TEST_F(PathsTest, SamePathsAndFullPaths)
{
    auto file = Make("File", "x");
    fs::create_symlink(m_folder, m_folder / "link");
    EXPECT_TRUE(IsSame(file, Path("./link/File")));
    EXPECT_FALSE(IsSame(file, Path("file")));
    char16_t full[MAX_PATH];
    LPWSTR name = nullptr;
    std::u16string odd = Path("a/../b//c.txt");
    EXPECT_EQ(GetFullPathNameW(odd.c_str(), MAX_PATH, full, &name), Path("b/c.txt").size());
    EXPECT_EQ(std::u16string_view(name), u"c.txt");
    char16_t small[8] = u"old";
    EXPECT_EQ(GetFullPathNameW(odd.c_str(), 8, small, nullptr), Path("b/c.txt").size() + 1);
    EXPECT_EQ(std::u16string_view(small), u"old");
    EXPECT_EQ(GetModuleFileNameW(nullptr, small, 8), 0u);
}

TEST_F(PathsTest, Patterns)
{
    struct {
        LPCWSTR name, pattern;
        bool fits;
    } const cases[] = {{u"a.txt", u"*.TXT", true},   {u"a.txt", u"*.doc; *.txt", true}, {u"a.txt", u"?.tx", false},
                       {u"no ending", u"*.*", true}, {u"aXbXc", u"a*x*c", true},        {u"aXb", u"a*x*c", false},
                       {u"a.txt", u"", false}};
    for (auto& test : cases)
        EXPECT_EQ(PathMatchSpecW(test.name, test.pattern), BOOL(test.fits)) << CStringA(test.pattern);
}
