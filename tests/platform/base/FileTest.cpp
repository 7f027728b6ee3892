/*
 * Opening, replacing, reading and writing are tried on the real file system, in a temporary folder
 * made for each test that needs one. CauseOf turns a CFileException into its cause, and contents
 * and the number of entries then show whether a refusal changed anything. Modes and the effective
 * user are switched to reach cases in which the administrator and others differ. The last test
 * works on memory files and global handles.
 */
#include <filesystem>
#include <fstream>

#include <sys/stat.h>
#include <unistd.h>

#include <gtest/gtest.h>

#include "platform/base/File.h"
#include "support/Throws.h"

namespace fs = std::filesystem;

namespace
{

struct FileTest : testing::Test {
    FileTest()
    {
        // mkdtemp writes the name into this array, so it can't be a literal; folder keeps a copy.
        char pattern[] = "/tmp/file-test-XXXXXX";
        folder = mkdtemp(pattern);
    }
    ~FileTest() override { fs::remove_all(folder); }

    CString Path(const char* name) const { return CString((folder / name).c_str()); }
    // The stream is a temporary and closes at the end of the statement, so the content is in the
    // file when Put returns.
    void Put(const char* name, std::string_view content) const { std::ofstream(folder / name) << content; }
    std::string Content(const char* name) const { return platform::ReadWholeFile(Path(name)); }
    size_t Count() const { return size_t(std::distance(fs::directory_iterator(folder), {})); }

    fs::path folder;
};

int CauseOf(const std::function<void()>& action)
{
    try {
        action();
    } catch (CFileException* exception) {
        int cause = exception->m_cause;
        WCHAR text[200];
        EXPECT_TRUE(exception->GetErrorMessage(text, std::size(text)));
        exception->Delete();
        return cause;
    }
    return CFileException::none;
}

}

TEST_F(FileTest, OpeningTellsWhyItFails)
{
    Put("there", "content");
    Put("locked", "content");
    chmod((folder / "locked").c_str(), 0444);
    auto open = [this](const char* name, UINT flags) { return CauseOf([&] { CFile file(Path(name), flags); }); };
    EXPECT_EQ(open("missing", CFile::modeRead), CFileException::fileNotFound);
    EXPECT_EQ(open("missing/file", CFile::modeCreate | CFile::modeWrite), CFileException::fileNotFound);
    // A file in the middle of a path is a bad path, while a missing folder counts as not found.
    EXPECT_EQ(open("there/file", CFile::modeRead), CFileException::badPath);
    EXPECT_EQ(open(".", CFile::modeRead), CFileException::accessDenied);
    // Even for the administrator, and the content stays.
    EXPECT_EQ(open("locked", CFile::modeCreate | CFile::modeWrite), CFileException::accessDenied);
    EXPECT_EQ(Content("locked"), "content");
    {
        CFile writer(Path("there"), CFile::modeReadWrite | CFile::shareExclusive);
        // modeCreate would empty the file, so the sharing check has to come first: the 7 bytes are
        // still there.
        EXPECT_EQ(open("there", CFile::modeCreate | CFile::modeWrite), CFileException::sharingViolation);
        EXPECT_EQ(writer.GetLength(), 7u);
    }
    EXPECT_EQ(open("there", CFile::modeRead), CFileException::none);
}

TEST_F(FileTest, ReplacingIsAllOrNothing)
{
    Put("settings", "old");
    chmod((folder / "settings").c_str(), 0640);
    fs::create_symlink("settings", folder / "link");

    EXPECT_EQ(CauseOf([this] {
                  platform::ReplaceFile(Path("settings"), [](CFile& file) {
                      // Fails after four bytes. The writer's own exception comes through, and the
                      // old content stays because the new one isn't written over it.
                      file.Write("half", 4);
                      AfxThrowFileException(CFileException::diskFull);
                  });
              }),
              CFileException::diskFull);
    EXPECT_EQ(CauseOf([this] {
                  platform::ReplaceFile(
                      Path("settings"), [](CFile& file) { file.Write("bad", 3); },
                      [](CFile& file) {
                          // The check sees the new content from its first byte before it takes
                          // effect; "b" is not "g", so the replacement is dropped.
                          char first = 0;
                          file.Read(&first, 1);
                          return first == 'g';
                      });
              }),
              CFileException::genericException);
    EXPECT_EQ(Content("settings"), "old");

    // The link has to be followed: replacing the link itself would leave the old content in
    // settings.
    platform::ReplaceFile(Path("link"), "new");
    EXPECT_EQ(Content("settings"), "new");
    EXPECT_TRUE(fs::is_symlink(folder / "link"));
    EXPECT_EQ(fs::status(folder / "settings").permissions(), fs::perms(0640));
    platform::ReplaceFile(Path("fresh"), "1");
    // These are settings, link and fresh; the failed attempts left no temporary file.
    EXPECT_EQ(Count(), 3u); // nothing left behind
    mkfifo((folder / "pipe").c_str(), 0666);
    EXPECT_EQ(CauseOf([this] { platform::ReplaceFile(Path("pipe"), "x"); }), CFileException::accessDenied);
    EXPECT_TRUE(fs::is_fifo(folder / "pipe"));

    chmod((folder / "settings").c_str(), 0440);
    // The folder would allow a replacement, but the file's own mode decides, even for the
    // administrator.
    EXPECT_EQ(CauseOf([this] { platform::ReplaceFile(Path("settings"), "x"); }), CFileException::accessDenied);
}

TEST_F(FileTest, AFileIsSavedWhereTheFolderBelongsToOthers)
{
    // Changing to another user takes root, so root plays user 65534 and anybody else stays who
    // they are.
    const uid_t user = geteuid(), other = user ? user : 65534;
    Put("shared", "a longer text");
    chmod((folder / "shared").c_str(), 0666);
    // With the sticky bit of 01777 a file can be replaced by its owner or the folder's; 0555
    // allows no new entries. The file itself is writable, so its content has to be written in
    // place.
    for (mode_t mode : {01777, 0555}) { // neither lets somebody else replace it
        chmod(folder.c_str(), mode);
        ASSERT_EQ(seteuid(other), 0);
        platform::ReplaceFile(Path("shared"), mode == 0555 ? "second" : "first");
        // Goes back before the next chmod, which is the owner's right.
        ASSERT_EQ(seteuid(user), 0);
        EXPECT_EQ(Content("shared"), mode == 0555 ? "second" : "first");
        EXPECT_EQ(Count(), 1u);
    }
    // Who may not write a file doesn't replace it either, even where the folder would allow that.
    chmod((folder / "shared").c_str(), 0644);
    chmod(folder.c_str(), 0777);
    ASSERT_EQ(seteuid(other), 0);
    if (!user) { // else they are the same
        EXPECT_EQ(CauseOf([this] { platform::ReplaceFile(Path("shared"), "x"); }), CFileException::accessDenied);
    }
    ASSERT_EQ(seteuid(user), 0);
    EXPECT_EQ(Content("shared"), "second");
    chmod(folder.c_str(), 0755);
}

TEST_F(FileTest, LinesKeepTheirTextInBothEncodings)
{
    for (auto encoding : {CStdioFile::Encoding::Ansi, CStdioFile::Encoding::Utf8}) {
        bool utf8 = encoding == CStdioFile::Encoding::Utf8;
        {
            CStdioFile file(Path("text"), CFile::modeCreate | CFile::modeWrite, encoding);
            // The literal is split because "e" would be read as a further hex digit of \xDF. The
            // lone \n is written as \r\n, while the existing \r\n stays as it is.
            file.WriteString(u"Gr\xFC\xDF"
                             u"e\n\r\nlast");
            file.Close();
        }
        EXPECT_EQ(Content("text"), utf8 ? "\xEF\xBB\xBFGr\xC3\xBC\xC3\x9F"
                                          "e\r\n\r\nlast"
                                        : "Gr\xFC\xDF"
                                          "e\r\n\r\nlast");
        // No encoding is given here: the mark EF BB BF at the start tells UTF-8 from Ansi.
        CStdioFile file(Path("text"), CFile::modeRead);
        CString line;
        std::vector<CString> lines;
        while (file.ReadString(line))
            lines.push_back(line);
        EXPECT_EQ(lines, (std::vector<CString>{u"Gr\xFC\xDF"
                                               u"e",
                                               u"", u"last"}));
    }
    {
        CFile file(Path("text"), CFile::modeCreate | CFile::modeWrite);
        // C3 BC is UTF-8 for ü; FC alone is not valid UTF-8 and is taken as Ansi. Both lines give
        // the same text, so the choice is made line by line.
        file.Write("\xC3\xBC\n\xFC", 4);
    }
    CStdioFile file(Path("text"), CFile::modeRead);
    CString line;
    EXPECT_TRUE(file.ReadString(line) && line == u"\xFC") << "another program's, without a mark";
    EXPECT_TRUE(file.ReadString(line) && line == u"\xFC");
}

TEST(FileTestMemory, GrowsAndHandsItsMemoryOver)
{
    CMemFile file(16);
    // Seeking past the end is allowed: the write makes 5 + 3 = 8 bytes, and the gap reads as
    // zeros.
    file.Seek(5, CFile::begin);
    file.Write("abc", 3);
    EXPECT_EQ(file.GetLength(), 8u);
    // From here the memory is the caller's, to be released with free.
    BYTE* bytes = file.Detach();
    EXPECT_EQ(std::string_view(reinterpret_cast<char*>(bytes), 8), std::string_view("\0\0\0\0\0abc", 8));
    std::free(bytes);

    BYTE fixed[4];
    CMemFile limited(fixed, 4);
    // Fills the caller's buffer to its last byte; it can't grow, so one more byte throws.
    limited.Write("1234", 4);
    EXPECT_TRUE(Throws<CMemoryException>([&] { limited.Write("5", 1); }));

    CSharedFile shared;
    // Four letters and the closing zero. The handle's size must be these 5 bytes, not rounded up
    // to what the file reserved.
    shared.Write("clip", 5);
    HGLOBAL memory = shared.Detach();
    EXPECT_EQ(GlobalSize(memory), 5u); // the receiver counts on it
    CSharedFile reader;
    reader.SetHandle(memory);
    char text[8] = {};
    EXPECT_EQ(reader.Read(text, 8), 5u);
    EXPECT_STREQ(text, "clip");
    reader.Close();
    // Close has released the handle: it can't be locked any more, and GlobalFree reports failure
    // by returning it.
    EXPECT_EQ(GlobalLock(memory), nullptr);
    EXPECT_EQ(GlobalFree(memory), memory);
}
