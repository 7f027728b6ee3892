#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <string>
#include <system_error>

#include "demo/Panoply.h"
#include "demo/Walk.h"
#include "platform/system/Registry.h"

namespace
{

class CWalkingApp : public CPanoplyApp
{
public:
    BOOL InitInstance() override
    {
        if (!CPanoplyApp::InitInstance())
            return FALSE;
        // A folder of its own: in one that somebody else has made, links could lead the pictures astray.
        std::string folder = std::filesystem::temp_directory_path() / "panoply-XXXXXX";
        if (!mkdtemp(folder.data()))
            throw std::system_error(errno, std::generic_category(), folder);
        WalkThrough(m_pMainWnd->GetSafeHwnd(), platform::paths::FromNative(folder).c_str());
        return TRUE;
    }
    int DoMessageBox(LPCTSTR prompt, UINT type, UINT idPrompt) override
    {
        if (m_pMainWnd)
            return CPanoplyApp::DoMessageBox(prompt, type, idPrompt);
        std::fprintf(stderr, "%s\n", platform::paths::ToNative(prompt).c_str()); // nobody is there to answer
        return IDOK;
    }
    int ExitInstance() override
    {
        int code = CPanoplyApp::ExitInstance();
        return HasWalkFailed() ? 1 : code;
    }
};

}

int main(int argc, char** argv)
{
    if (std::getenv("DISPLAY") || std::getenv("WAYLAND_DISPLAY")) {
        CPanoplyApp app;
        return AfxWinMain(argc, argv);
    }
    setenv("QT_QPA_PLATFORM", "offscreen", 0);
    platform::SetRegistryFolder("/dev/null"); // the walk changes the theme, and the user's own stays as it is
    CWalkingApp app;
    return AfxWinMain(argc, argv);
}
