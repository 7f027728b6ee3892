#include <csignal>
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "platform/platform.h"

namespace fs = std::filesystem;

namespace
{

class RegistryTest : public testing::Test
{
protected:
    RegistryTest()
    {
        char name[] = "/tmp/registry-XXXXXX";
        m_folder = mkdtemp(name);
        Restart();
    }
    ~RegistryTest() override { fs::remove_all(m_folder); }

    // As a program that starts anew would: from what is on disk.
    void Restart() { platform::SetRegistryFolder(m_folder); }

    static HKEY Key(LPCWSTR path, REGSAM access = KEY_ALL_ACCESS)
    {
        HKEY key = nullptr;
        EXPECT_EQ(RegCreateKeyExW(HKEY_CURRENT_USER, path, 0, nullptr, 0, access, nullptr, &key, nullptr), 0);
        return key;
    }
    static LSTATUS Set(HKEY key, LPCWSTR name, std::string_view data)
    {
        return RegSetValueExW(key, name, 0, REG_BINARY, reinterpret_cast<const BYTE*>(data.data()), DWORD(data.size()));
    }
    static std::string Get(HKEY key, LPCWSTR name)
    {
        DWORD size = 0, type = 0;
        if (LSTATUS error = RegQueryValueExW(key, name, nullptr, &type, nullptr, &size))
            return "error " + std::to_string(error);
        std::string data(size, '\0');
        EXPECT_EQ(RegQueryValueExW(key, name, nullptr, &type, reinterpret_cast<BYTE*>(data.data()), &size), 0);
        return data;
    }
    static DWORD GetNumber(LPCWSTR path, LPCWSTR name)
    {
        HKEY key = nullptr;
        DWORD value = 0, size = sizeof value;
        EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, path, 0, KEY_READ, &key), 0);
        EXPECT_EQ(RegQueryValueExW(key, name, nullptr, nullptr, reinterpret_cast<BYTE*>(&value), &size), 0);
        return value;
    }

    fs::path Store() const { return m_folder + "/registry"; }

    std::string m_folder;
};

}

TEST_F(RegistryTest, KeepsValuesOverARestart)
{
    std::string large(3'000'000, 'x');
    Set(Key(u"Software\\Größe\\State"), u"Bars", "one");
    Set(Key(u"Software\\Größe\\State"), u"bars", large);
    Key(u"Software\\Größe\\Empty");
    Restart();
    EXPECT_EQ(Get(Key(u"SOFTWARE\\GRÖSSE"), u"Bars"), "error 2");
    EXPECT_EQ(Get(Key(u"software\\gröSSe\\state"), u"BARS"), "error 2");
    EXPECT_EQ(Get(Key(u"SOFTWARE\\GRÖßE\\STATE\\"), u"BARS"), large);
    HKEY key = nullptr;
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, u"Software\\Größe\\Empty", 0, KEY_READ, &key), 0);
}

TEST_F(RegistryTest, TellsWhyItRefuses)
{
    HKEY key = Key(u"Software\\A\\B"), readOnly = Key(u"Software\\A\\B", KEY_READ), missing = nullptr;
    ASSERT_EQ(Set(key, u"Value", "12345"), 0);
    EXPECT_EQ(Set(readOnly, u"Value", "0"), LSTATUS(ERROR_ACCESS_DENIED));
    EXPECT_EQ(RegDeleteValueW(readOnly, u"Value"), LSTATUS(ERROR_ACCESS_DENIED));
    EXPECT_EQ(RegOpenKeyExW(HKEY_CURRENT_USER, u"Software\\C", 0, KEY_READ, &missing), LSTATUS(ERROR_FILE_NOT_FOUND));
    BYTE small[2] = {7, 7};
    DWORD size = 2;
    EXPECT_EQ(RegQueryValueExW(key, u"Value", nullptr, nullptr, small, &size), LSTATUS(ERROR_MORE_DATA));
    EXPECT_EQ(size, 5u);
    EXPECT_EQ(small[0], 7);

    EXPECT_EQ(RegDeleteKeyW(HKEY_CURRENT_USER, u"Software\\A"), LSTATUS(ERROR_ACCESS_DENIED));
    for (LPCWSTR nothing : {LPCWSTR(nullptr), u"", u"\\"})
        EXPECT_EQ(RegDeleteKeyW(key, nothing), LSTATUS(ERROR_INVALID_PARAMETER));
    EXPECT_EQ(RegDeleteKeyW(HKEY_CURRENT_USER, u"Software\\A\\B"), 0);
    EXPECT_EQ(Get(key, u"Value"), "error " + std::to_string(ERROR_KEY_DELETED));
    EXPECT_EQ(Set(key, u"Value", "1"), LSTATUS(ERROR_KEY_DELETED));
    EXPECT_EQ(RegCloseKey(key), 0);
    EXPECT_EQ(RegCloseKey(key), LSTATUS(ERROR_INVALID_HANDLE));
}

TEST_F(RegistryTest, AWriteCutShortLosesOnlyItself)
{
    HKEY key = Key(u"Software\\A");
    Set(key, u"First", "1");
    auto sound = fs::file_size(Store());
    Set(key, u"Second", "2");
    auto whole = fs::file_size(Store());
    std::string saved = m_folder + "/saved";
    fs::copy_file(Store(), saved);
    for (auto size = sound; size < whole; ++size) {
        fs::copy_file(saved, Store(), fs::copy_options::overwrite_existing);
        fs::resize_file(Store(), size);
        Restart();
        ASSERT_EQ(Get(key, u"First"), "1") << size;
        ASSERT_EQ(Get(key, u"Second"), "error 2") << size;
        ASSERT_EQ(Set(key, u"Third", "3"), 0);
        Restart();
        ASSERT_EQ(Get(key, u"First") + Get(key, u"Third"), "13") << size;
    }
}

TEST_F(RegistryTest, SetsADamagedStoreAside)
{
    HKEY key = Key(u"Software\\A");
    for (LPCWSTR name : {u"1", u"2", u"3"})
        Set(key, name, "a value that is there");
    std::string content(fs::file_size(Store()), '\0');
    std::ifstream(Store(), std::ios::binary).read(content.data(), std::streamsize(content.size()));
    content[content.rfind("a value")] = 'X'; // in the third
    content += "and more";
    std::ofstream(Store(), std::ios::binary) << content;
    Restart();
    EXPECT_EQ(Get(key, u"2"), "a value that is there");
    EXPECT_EQ(Get(key, u"3"), "error 2");
    EXPECT_EQ(Set(key, u"4", "new"), 0);
    EXPECT_EQ(fs::file_size(Store().string() + ".damaged-1"), content.size());
    Restart();
    EXPECT_EQ(Get(key, u"2") + Get(key, u"4"), "a value that is therenew");
}

TEST_F(RegistryTest, ADamagedRecordCostsNoOther)
{
    HKEY key = Key(u"Software\\A");
    for (LPCWSTR name : {u"1", u"2", u"3", u"4"})
        Set(key, name, "a value that is there");
    std::string sound(fs::file_size(Store()), '\0');
    std::ifstream(Store(), std::ios::binary).read(sound.data(), std::streamsize(sound.size()));
    const size_t value = sound.find("a value", sound.find("a value") + 1); // of the second
    // In what it says, and in its length.
    for (size_t at : {value, value - 2 * sizeof(DWORD) - 2 - 4 - 2 * 10 - 4 - 1 - 8}) {
        SCOPED_TRACE(at);
        std::string content = sound;
        content[at] = char(content[at] ^ 0x5A);
        std::ofstream(Store(), std::ios::binary) << content;
        Restart();
        EXPECT_EQ(Get(key, u"1") + Get(key, u"3") + Get(key, u"4"),
                  "a value that is therea value that is therea value that is there");
        EXPECT_EQ(Get(key, u"2"), "error 2");
        EXPECT_EQ(Set(key, u"5", "new"), 0);
        Restart();
        EXPECT_EQ(Get(key, u"4") + Get(key, u"5"), "a value that is therenew");
    }
    EXPECT_TRUE(fs::exists(Store().string() + ".damaged-2"));
}

TEST_F(RegistryTest, ADamagedFirstLineCostsNothing)
{
    Set(Key(u"Software\\A"), u"1", "a value that is there");
    std::fstream(Store(), std::ios::binary | std::ios::in | std::ios::out).seekp(3).put('X');
    Restart();
    EXPECT_EQ(Get(Key(u"Software\\A"), u"1"), "a value that is there");
    EXPECT_EQ(Set(Key(u"Software\\A"), u"2", "new"), 0);
    EXPECT_TRUE(fs::exists(Store().string() + ".damaged-1"));
}

TEST_F(RegistryTest, AKeyWithEndlessParentsIsRefused)
{
    std::u16string path = u"A";
    for (int depth = 0; depth < 200'000; ++depth)
        path += u"\\A";
    HKEY key = nullptr;
    EXPECT_NE(RegCreateKeyExW(HKEY_CURRENT_USER, path.c_str(), 0, nullptr, 0, KEY_READ, nullptr, &key, nullptr), 0);

    // Nor does a file that somebody has prepared end the program.
    Set(Key(u"Software\\A"), u"1", "a value that is there");
    auto length = std::uint32_t(path.size()), sum = 0xFFFFFFFF;
    std::string record = "\1" + std::string(reinterpret_cast<char*>(&length), 4) +
                         std::string(reinterpret_cast<char*>(path.data()), 2 * path.size()) + std::string(12, '\0');
    for (char byte : record) {
        sum ^= std::uint8_t(byte);
        for (int bit = 0; bit < 8; ++bit)
            sum = sum & 1 ? 0xEDB88320 ^ sum >> 1 : sum >> 1;
    }
    const std::uint32_t head[] = {std::uint32_t(record.size()), ~sum};
    std::ofstream(Store(), std::ios::binary | std::ios::app)
        << std::string(reinterpret_cast<const char*>(head), sizeof head) << record;
    Restart();
    EXPECT_EQ(Get(Key(u"Software\\A"), u"1"), "a value that is there");
    EXPECT_EQ(Set(Key(u"Software\\A"), u"2", "new"), 0);
}

TEST_F(RegistryTest, TwoProcessesWriteSideBySide)
{
    constexpr int Count = 300;
    Key(u"Software\\Shared");
    // Names and data long enough that the log is rewritten now and then.
    auto write = [](char16_t who) {
        HKEY key = Key(u"Software\\Shared");
        int failures = 0;
        for (int i = 0; i < Count; ++i) {
            std::u16string name = {who, char16_t(u'0' + i % 10)};
            failures += Set(key, name.c_str(), std::string(20000, char('a' + i % 26))) != 0;
        }
        return failures;
    };
    pid_t child = fork();
    if (child == 0) {
        Restart();
        _exit(write(u'B') ? 1 : 0);
    }
    EXPECT_EQ(write(u'A'), 0);
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    HKEY key = Key(u"Software\\Shared");
    auto check = [&] {
        for (char16_t who : {u'A', u'B'})
            for (int i = Count - 10; i < Count; ++i) {
                std::u16string name = {who, char16_t(u'0' + i % 10)};
                EXPECT_EQ(Get(key, name.c_str()), std::string(20000, char('a' + i % 26)));
            }
    };
    check();
    Restart();
    check();
    EXPECT_LT(fs::file_size(Store()), 4'000'000u);
    for (auto& entry : fs::directory_iterator(m_folder))
        EXPECT_EQ(entry.path().string().find("damaged"), std::string::npos);
}

TEST_F(RegistryTest, AFailedWriteChangesNothing)
{
    HKEY key = Key(u"Software\\A");
    Set(key, u"Value", "old");
    // A full disk, as a limit on the size of files shows it.
    pid_t child = fork();
    if (child == 0) {
        signal(SIGXFSZ, SIG_IGN);
        rlimit limit{fs::file_size(Store()) + 100, RLIM_INFINITY};
        setrlimit(RLIMIT_FSIZE, &limit);
        bool right =
            Set(key, u"Value", std::string(5000, 'x')) == LSTATUS(ERROR_DISK_FULL) && Get(key, u"Value") == "old";
        _exit(right ? 0 : 1);
    }
    int status = -1;
    waitpid(child, &status, 0);
    EXPECT_EQ(status, 0);
    EXPECT_EQ(Get(key, u"Value"), "old");
    Restart();
    EXPECT_EQ(Get(key, u"Value"), "old");

    platform::SetRegistryFolder("/dev/null");
    HKEY none = nullptr;
    EXPECT_NE(RegCreateKeyExW(HKEY_CURRENT_USER, u"X", 0, nullptr, 0, KEY_ALL_ACCESS, nullptr, &none, nullptr), 0);
}

TEST_F(RegistryTest, ServesTheSystemsOwnValues)
{
    platform::AnswersScope scope;
    platform::Answers().darkApps = true;
    platform::Answers().accent = RGB(1, 2, 3);
    LPCWSTR themes = u"Software\\Microsoft\\Windows\\CurrentVersion\\Themes\\Personalize";
    LPCWSTR frames = u"SOFTWARE\\Microsoft\\Windows\\DWM";
    EXPECT_EQ(GetNumber(themes, u"AppsUseLightTheme"), 0u);
    EXPECT_EQ(GetNumber(frames, u"AccentColor"), 0xFF030201u);
    EXPECT_EQ(GetNumber(frames, u"ColorizationColor") & 0xFFFFFF, 0x010203u);
    platform::Answers().darkApps = false;
    EXPECT_EQ(GetNumber(themes, u"appsuselighttheme"), 1u);
    EXPECT_EQ(Set(Key(themes), u"AppsUseLightTheme", "1234"), LSTATUS(ERROR_ACCESS_DENIED));

    HKEY key = Key(u"Software\\Microsoft\\Windows");
    char16_t name[32];
    DWORD length = 32;
    EXPECT_EQ(RegEnumKeyExW(key, 0, name, &length, nullptr, nullptr, nullptr, nullptr), 0);
    EXPECT_EQ(std::u16string_view(name), u"DWM");
    EXPECT_EQ(Get(Key(u"Control Panel\\Desktop"), u"MenuShowDelay"), "error 2");
}
