/*
 * Checks, describes and stores one task. SetTimes and SetProgress bring values into range before
 * comparing them, and a real change goes through NotifyChanged to the storage that holds the item,
 * if there is one. Serialize uses the same two setters on loading, with the owner taken away for
 * the moment, so that stored values obey the same rules without a message.
 */
#include "gantt/ZynGanttItem.h"

#include <algorithm>

#include "core/ZynAccessible.h"
#include "gantt/ZynGanttItemStorage.h"

IMPLEMENT_SERIAL(CZynGanttItem, CObject, 1)

CZynGanttItem::CZynGanttItem() : m_start(COleDateTime::GetCurrentTime())
{
    m_finish = m_start + COleDateTimeSpan(1, 0, 0, 0);
}

CZynGanttItem::CZynGanttItem(const CString& name, const COleDateTime& start, const COleDateTime& finish,
                             double progress, int level)
    : m_strName(name), m_nLevel(level)
{
    SetTimes(start, finish);
    SetProgress(progress);
}

void CZynGanttItem::SetTimes(const COleDateTime& start, const COleDateTime& finish)
{
    // A finish before the start is pulled up to it, which makes the item a milestone.
    const COleDateTime end = finish < start ? start : finish;
    if (start == m_start && end == m_finish)
        return;
    m_start = start;
    m_finish = end;
    NotifyChanged(TimesChanged);
}

void CZynGanttItem::SetProgress(double progress)
{
    // NaN fails the test and becomes 0, like anything negative; 1.7 becomes 1.
    Change(m_dblProgress, progress >= 0 ? std::min(progress, 1.0) : 0.0, ProgressChanged);
}

void CZynGanttItem::NotifyChanged(int flags)
{
    if (m_pOwner)
        m_pOwner->NotifyItemChanged(this, flags);
}

BOOL CZynGanttItem::FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) const
{
    data = CZynAccessibilityData();
    data.m_strName = m_strName.IsEmpty() ? CString(u"GanttItem") : m_strName;
    data.m_strDescription = m_strDescription.IsEmpty() ? CString(u"Gantt progress item") : m_strDescription;
    data.m_nRole = ROLE_SYSTEM_PROGRESSBAR;
    if (IsMilestone()) {
        data.m_strDescription = u"Gantt milestone item";
        data.m_nRole = ROLE_SYSTEM_CLIENT;
    }
    // The later case wins: a group without length is announced as a group, not as a milestone.
    if (m_bGroup) {
        data.m_strDescription = u"Gantt group item";
        data.m_nRole = ROLE_SYSTEM_GROUPING;
    }
    data.m_nState = STATE_SYSTEM_SELECTABLE | (m_bTicked ? STATE_SYSTEM_CHECKED : 0) |
                    (m_bEnabled ? 0 : STATE_SYSTEM_UNAVAILABLE) | (m_bSelected ? STATE_SYSTEM_SELECTED : 0);
    // Replaces the whole state, so a hidden item is reported neither as selectable nor as
    // selected.
    if ((window && !window->IsWindowVisible()) || !m_bVisible)
        data.m_nState = STATE_SYSTEM_INVISIBLE;
    return TRUE;
}

void CZynGanttItem::Serialize(CArchive& archive)
{
    CObject::Serialize(archive);
    if (archive.IsStoring()) {
        archive << m_strName << m_start << m_finish << m_dblProgress << m_dwData << m_bVisible << m_bEnabled
                << m_bTicked << m_strDescription << DWORD(m_clrBar) << DWORD(m_clrProgress) << m_bGroup << m_nLevel
                << m_nID;
        return;
    }
    DWORD bar = 0, progressColor = 0;
    double progress = 0;
    COleDateTime start, finish;
    // Must read in the order in which the fields were written. The selection is not among them.
    archive >> m_strName >> start >> finish >> progress >> m_dwData >> m_bVisible >> m_bEnabled >> m_bTicked >>
        m_strDescription >> bar >> progressColor >> m_bGroup >> m_nLevel >> m_nID;
    m_clrBar = bar;
    m_clrProgress = progressColor;
    m_nLevel = std::max(m_nLevel, 0);
    // Whatever was stored: nobody has to be told, but the rules hold.
    CZynGanttItemStorageBase* owner = std::exchange(m_pOwner, nullptr);
    // Unless both dates are valid, the item keeps the times it had.
    if (start.GetStatus() == COleDateTime::valid && finish.GetStatus() == COleDateTime::valid)
        SetTimes(start, finish);
    SetProgress(progress);
    m_pOwner = owner;
}
