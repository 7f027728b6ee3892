// What a Gantt control keeps over runs of the program.

#include <cmath>
#include <cstring>

#include "app/ZynWorkspace.h"
#include "core/ZynCommonTools.h"
#include "core/ZynRegistry.h"
#include "gantt/ZynGanttChart.h"
#include "gantt/ZynGanttControl.h"
#include "gantt/ZynGanttGrid.h"

namespace
{

// Keeps the look of the control in the registry, under a key made from the profile and the id:
// pane width, time scale, chart switches and column roles. SaveState writes the values and
// LoadState reads them by the same names, so a name changed in one must change in the other. Both
// need the chart to exist, and the pane width comes back only once the splitter has its window.
constexpr int SmallestPane = 30;

// Widths are pixels; this tells of which screen.
constexpr LPCWSTR ResolutionName = u"Resolution";

// Empty without a workspace, and both callers then give up. A null profile counts as an empty one;
// with id 5 the path ends in "ZynGantt-5", which keeps controls of one profile apart.
CString GetRegistryPath(LPCTSTR profile, int id)
{
    CZynWorkspace* workspace = GetWorkspace();
    CString path;
    if (workspace)
        path.Format(u"%sZynGantt-%d",
                    LPCTSTR(workspace->GetRegSectionPath(u"ZynGanttControls") + (profile ? profile : u"")), id);
    return path;
}

// TRUE only for a value of exactly eight bytes that is a finite number. On FALSE, days may still
// hold an infinity or NaN that was read, so use it only after TRUE.
BOOL ReadDays(CZynRegistry& registry, LPCTSTR name, double& days)
{
    BYTE* data = nullptr;
    UINT bytes = 0;
    const BOOL found = registry.Read(name, &data, &bytes) && bytes == sizeof(days);
    if (found)
        memcpy(&days, data, sizeof(days));
    // Read hands over a buffer of its own, which has to go even when its size was wrong.
    delete[] data;
    return found && std::isfinite(days);
}

}

// A view whose document couldn't be opened has never shown the control: what was stored of others stays.
BOOL CZynGanttControl::SaveState(LPCTSTR profile, int id)
{
    if (!m_wndSplitter.m_hWnd && (!m_pGrid || !m_pGrid->GetColumnCount()))
        return FALSE;
    const CString path = GetRegistryPath(profile, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry();
    // The key is created last, so that a missing chart or path leaves nothing behind.
    if (!m_pChart || path.IsEmpty() || !registry.CreateKey(path))
        return FALSE;
    // Without a splitter window the width stays 0, which LoadState passes over.
    int width = 0, least = 0;
    if (m_wndSplitter.m_hWnd)
        m_wndSplitter.GetColumnInfo(0, width, least);
    double delta = m_pChart->GetTimeDelta().m_span, leftmost = m_pChart->GetLeftMostTime().m_dt;
    registry.Write(u"SplitterPos", width);
    registry.Write(ResolutionName, int(CZynCommonTools::GetDpiForWindow(this)));
    registry.Write(u"ChartTimeDelta", reinterpret_cast<LPBYTE>(&delta), sizeof(delta));
    registry.Write(u"ChartLeftMostTime", reinterpret_cast<LPBYTE>(&leftmost), sizeof(leftmost));
    registry.Write(u"ChartShowHeader0", m_pChart->IsHeaderVisible(0));
    registry.Write(u"ChartShowHeader1", m_pChart->IsHeaderVisible(1));
    registry.Write(u"ChartShowEmptyRows", m_pChart->IsShowingEmptyRows());
    registry.Write(u"ChartShowTooltip", m_pChart->m_bShowToolTips);
    registry.Write(u"ChartColorScheme", DWORD(m_pChart->GetColorScheme()));
    registry.Write(u"GridNameColumnIndex", m_nNameColumn);
    registry.Write(u"GridStartColumnIndex", m_nStartColumn);
    registry.Write(u"GridFinishColumnIndex", m_nFinishColumn);
    registry.Write(u"GridProgressColumnIndex", m_nProgressColumn);
    registry.Write(u"GridDisplayProgressBar", m_bShowProgressBar);
    registry.Write(u"GridStartDateFormatFlags", m_nStartFlags);
    registry.Write(u"GridFinishDateFormatFlags", m_nFinishFlags);
    return TRUE;
}

// TRUE means that the key could be opened; single values may still have been missing.
BOOL CZynGanttControl::LoadState(LPCTSTR profile, int id)
{
    const CString path = GetRegistryPath(profile, id);
    CZynRegistryHolder holder;
    CZynRegistry& registry = holder.GetRegistry(FALSE, TRUE);
    if (!m_pChart || path.IsEmpty() || !registry.Open(path))
        return FALSE;
    int value = 0;
    const int dpi = int(CZynCommonTools::GetDpiForWindow(this));
    // Without a usable stored resolution both are equal and nothing is scaled. The range also
    // keeps zero from becoming a divisor.
    int oldDpi = dpi;
    if (registry.Read(ResolutionName, value) && value >= 96 && value <= 960)
        oldDpi = value;
    if (registry.Read(u"SplitterPos", value) && value > 0 && m_wndSplitter.m_hWnd) {
        // A pane of 300 pixels stored at 96 dpi becomes 450 at 144.
        m_wndSplitter.SetColumnInfo(0, MulDiv(value, dpi, oldDpi), SmallestPane);
        m_wndSplitter.RecalcLayout();
    }
    double days = 0;
    // Time is scaled the other way round than pixels: 0.03 days stored at 96 dpi become 0.02 at
    // 144.
    if (ReadDays(registry, u"ChartTimeDelta", days))
        m_pChart->SetTimeDelta(COleDateTimeSpan(days * oldDpi / dpi), TRUE);
    if (m_bRestoreLeftMostTime && ReadDays(registry, u"ChartLeftMostTime", days))
        m_pChart->SetLeftMostTime(COleDateTime(days));
    if (registry.Read(u"ChartShowHeader0", value))
        m_pChart->ShowHeader(0, value != 0);
    if (registry.Read(u"ChartShowHeader1", value))
        m_pChart->ShowHeader(1, value != 0);
    if (registry.Read(u"ChartShowEmptyRows", value))
        m_pChart->SetShowEmptyRows(value != 0);
    if (registry.Read(u"ChartShowTooltip", value))
        m_pChart->m_bShowToolTips = value != 0;
    if (DWORD scheme = 0; registry.Read(u"ChartColorScheme", scheme))
        m_pChart->SetColorScheme(scheme);
    // The present setting goes in as the fallback, and what Read leaves in it comes out, whether
    // or not it was found.
    const auto read = [&registry](LPCTSTR name, int stored) { return registry.Read(name, stored), stored; };
    SetNameColumn(read(u"GridNameColumnIndex", m_nNameColumn));
    SetStartColumn(read(u"GridStartColumnIndex", m_nStartColumn),
                   UINT(read(u"GridStartDateFormatFlags", m_nStartFlags)));
    SetFinishColumn(read(u"GridFinishColumnIndex", m_nFinishColumn),
                    UINT(read(u"GridFinishDateFormatFlags", m_nFinishFlags)));
    SetProgressColumn(read(u"GridProgressColumnIndex", m_nProgressColumn),
                      read(u"GridDisplayProgressBar", m_bShowProgressBar));
    return TRUE;
}
