#pragma once
// The file behind the registry: a log of changes, each with its checksum, that is only ever added to. A change costs
// one short write, a broken one at the end is recognised, and several processes can share the file. When most of the
// log is history, a short one takes its place.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "platform/base/Types.h"

namespace platform
{

struct RegistryValue {
    std::u16string name;
    DWORD type = 0;
    std::vector<BYTE> data;
};

struct RegistryKey {
    std::u16string name;
    std::vector<std::unique_ptr<RegistryKey>> keys; // in the order of their names without case
    std::vector<RegistryValue> values;              // in the order in which they came

    RegistryKey* FindKey(std::u16string_view keyName) const;
    RegistryValue* FindValue(std::u16string_view valueName);
};

struct RegistryChange {
    enum Kind : BYTE { CreateKey = 1, DeleteKey, SetValue, DeleteValue };
    Kind kind{};
    std::u16string path; // from the root, parted by backslashes
    RegistryValue value; // only its name for DeleteValue
};

class RegistryStore
{
public:
    explicit RegistryStore(std::string folder);
    ~RegistryStore();
    RegistryStore(const RegistryStore&) = delete;

    // With all that other processes have written so far.
    RegistryKey& Root();

    // `decide` looks at the newest state, while no other process can change it, and answers an error or fills in a
    // change, if one is needed. It counts once it is in the file; otherwise the answer says why not and nothing has
    // happened.
    DWORD Change(const std::function<DWORD(RegistryKey& root, RegistryChange& change)>& decide);

private:
    class Lock;

    void Reload();
    void ReadOn();
    DWORD OpenToWrite();
    DWORD Append(const std::vector<BYTE>& record);
    DWORD Rewrite(bool keepOld);

    std::string m_folder;
    std::string m_path;
    int m_file = -1;
    ULONGLONG m_inode = 0;
    size_t m_size = 0;         // of the part that has been read and is sound
    bool m_isDamaged = false;  // a part of it had to be left out
    size_t m_searchedSize = 0; // of a file whose end isn't whole, with nothing sound behind it
    size_t m_liveSize = 0;
    std::unique_ptr<RegistryKey> m_root;
};

}
