// The program starts with whatever is stored, and shows its window.
#include <filesystem>

#include "demo/DemoTest.h"
#include "platform/system/Registry.h"
#include "platform/system/RegistryStore.h"
#include "support/Damage.h"

namespace
{

// Pairs a value with the path of the key that holds it, because the value alone doesn't say where
// a changed copy has to be written.
struct Place {
    std::u16string path;
    platform::RegistryValue value;
};

// Goes through the tree depth first and copies what it finds, so the list stays usable when the
// store is gone. Values without data are left out, since they have no bytes to damage. The root
// has an empty path: a key A below it gets "A", and B below that gets "A\B", without a backslash
// in front.
void Collect(const platform::RegistryKey& key, const std::u16string& path, std::vector<Place>& places)
{
    for (const platform::RegistryValue& value : key.values)
        if (!value.data.empty())
            places.push_back({path, value});
    for (const auto& child : key.keys)
        Collect(*child, path.empty() ? child->name : path + u"\\" + child->name, places);
}

struct DamagedStateTest : DemoTest {
    // mkdtemp puts the real name over the X's in the string's own buffer. The initializer of
    // folder has run by then.
    DamagedStateTest() { folder = mkdtemp(folder.data()); }
    ~DamagedStateTest() override { std::filesystem::remove_all(folder); }

    std::string folder = testing::TempDir() + "panoply-state-XXXXXX";
};

TEST_F(DamagedStateTest, LeavesAProgramThatStarts)
{
    const std::string whole = folder + "/whole", damaged = folder + "/damaged";
    // DemoTest's constructor has already started the program, so it is closed before the folder
    // changes under it.
    Quit();
    std::filesystem::create_directory(whole);
    platform::SetRegistryFolder(whole);
    Start();
    for (UINT command = ID_VIEW_FIRST; command <= ID_VIEW_LAST; ++command)
        frame->SendMessage(WM_COMMAND, command);
    Quit();
    std::vector<Place> places;
    Collect(platform::RegistryStore(whole).Root(), u"", places);
    ASSERT_GT(places.size(), 20u);

    test::Damager damager;
    for (int round = 0; round < 15; ++round) {
        // Each round damages a new copy, so that damage doesn't add up and the trace names all
        // that was changed.
        std::filesystem::remove_all(damaged);
        std::filesystem::copy(whole, damaged);
        std::string changed;
        {
            // The inner block ends the store's life before the program reads the same folder.
            platform::RegistryStore store(damaged);
            for (int changes = 1 + damager.Below(4); changes > 0; --changes) {
                // This is a copy: the list keeps the whole value for later rounds, and a place
                // drawn twice in a round is damaged from the whole value again.
                Place place = places[size_t(damager.Below(int(places.size())))];
                const std::string data = damager.Damage({place.value.data.begin(), place.value.data.end()}, false);
                place.value.data.assign(data.begin(), data.end());
                changed += platform::ToUtf8(place.value.name) + " ";
                store.Change([&](platform::RegistryKey&, platform::RegistryChange& change) {
                    change = {platform::RegistryChange::SetValue, place.path, place.value};
                    return DWORD(0);
                });
            }
        }
        SCOPED_TRACE("round " + std::to_string(round) + ": " + changed);
        platform::SetRegistryFolder(damaged);
        ASSERT_NO_FATAL_FAILURE(Start());
        CRect rect, seen;
        frame->GetWindowRect(rect);
        EXPECT_TRUE(frame->IsWindowVisible());
        // An iconic window needs no place on the screen. Otherwise more than 100 by 20 pixels must
        // lie on it: a wide window whose left edge is at 1800 still shows 120.
        EXPECT_TRUE(frame->IsIconic() ||
                    (seen.IntersectRect(rect, CRect(0, 0, 1920, 1080)) && seen.Width() > 100 && seen.Height() > 20));
        Quit();
    }
    // DemoTest's destructor sends WM_CLOSE to frame, so a program must be running by then.
    Start(); // as the test found it
}

}
