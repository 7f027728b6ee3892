#include <cstdio>
#include <cstdlib>
#include <filesystem>

#include "demo/Panoply.h"
#include "demo/Walk.h"

namespace
{

class CWalkingApp : public CPanoplyApp
{
public:
    BOOL InitInstance() override
    {
        if (!CPanoplyApp::InitInstance())
            return FALSE;
        auto folder = std::filesystem::temp_directory_path() / "panoply";
        std::filesystem::create_directories(folder);
        WalkThrough(m_pMainWnd->GetSafeHwnd(), platform::paths::FromNative(folder.native()).c_str());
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
    CWalkingApp app;
    return AfxWinMain(argc, argv);
}
