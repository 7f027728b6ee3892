/*
 * Keeps the screen size that belongs to a docking layout, either in the application's profile or
 * in an archive.
 */
#include "platform/base/Archive.h"
#include "platform/mfc/State.h"

IMPLEMENT_SERIAL(CDockState, CObject, 2)

static constexpr LPCTSTR screenWidth = u"ScreenCX";
static constexpr LPCTSTR screenHeight = u"ScreenCY";

static CString SummarySection(LPCTSTR profile)
{
    // The profile "Main" gives the section "Main-Summary"; saving and loading must agree on it.
    return CString(profile) + u"-Summary";
}

void CDockState::SaveState(LPCTSTR profileName)
{
    CWinApp* app = AfxGetApp();
    if (!app)
        return;
    CString section = SummarySection(profileName);
    app->WriteProfileInt(section, screenWidth, m_sizeDevice.cx);
    app->WriteProfileInt(section, screenHeight, m_sizeDevice.cy);
}

void CDockState::LoadState(LPCTSTR profileName)
{
    CWinApp* app = AfxGetApp();
    if (!app)
        return;
    CString section = SummarySection(profileName);
    // A missing entry reads as 0.
    m_sizeDevice.cx = int(app->GetProfileInt(section, screenWidth, 0));
    m_sizeDevice.cy = int(app->GetProfileInt(section, screenHeight, 0));
}

void CDockState::Serialize(CArchive& ar)
{
    // Width goes before height in both directions; changing one order alone would swap them.
    if (ar.IsStoring())
        ar << m_sizeDevice.cx << m_sizeDevice.cy;
    else
        ar >> m_sizeDevice.cx >> m_sizeDevice.cy;
}
