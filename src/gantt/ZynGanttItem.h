/*
 * Holds the values of a task and reports changes to them. The setters compare first, so that an
 * equal value causes no message; a real change reaches m_pOwner through NotifyChanged, with a flag
 * that says what is new. The public fields skip this path. The storage classes are friends because
 * they set m_pOwner when they take an item in or let it go.
 */
#pragma once
// A task of a Gantt chart: a time span with its progress. One without length is a milestone, a group sums up the tasks
// below it. Its storage hears of every change.

#include "drawing/NoColor.h"
#include "platform/platform.h"

struct CZynAccessibilityData;
class CZynGanttItemStorageBase;

class CZynGanttItem : public CObject
{
    // Loading creates the item through the default constructor, which therefore has to stay.
    DECLARE_SERIAL(CZynGanttItem)

public:
    // Bits that can be joined: TimesChanged is 0x002 | 0x004 = 0x006, and AllChanged, being -1,
    // has every bit set.
    enum Change {
        NameChanged = 0x001,
        StartChanged = 0x002,
        FinishChanged = 0x004,
        TimesChanged = 0x006,
        ProgressChanged = 0x008,
        SelectionChanged = 0x020,
        GroupChanged = 0x040,
        LevelChanged = 0x080,
        VisibilityChanged = 0x200,
        AllChanged = -1,
    };

    CZynGanttItem();
    CZynGanttItem(const CString& name, const COleDateTime& start, const COleDateTime& finish, double progress = 0,
                  int level = 0);

    virtual void Update() { NotifyChanged(0); } // draw it again
    virtual BOOL FillAccessibilityData(CWnd* window, CZynAccessibilityData& data) const;
    void Serialize(CArchive& archive) override;

    const CString& GetName() const { return m_strName; }
    const COleDateTime& GetStart() const { return m_start; }
    const COleDateTime& GetFinish() const { return m_finish; }
    double GetProgress() const { return m_dblProgress; } // 0 to 1
    int GetLevel() const { return m_nLevel; }
    BOOL IsVisible() const { return m_bVisible; }
    BOOL IsSelected() const { return m_bSelected; }
    BOOL IsGroup() const { return m_bGroup; }
    // Exact equality: a task of one second is not a milestone.
    BOOL IsMilestone() const { return m_start == m_finish; }
    CZynGanttItemStorageBase* GetOwner() const { return m_pOwner; }

    void SetName(const CString& name) { Change(m_strName, name, NameChanged); }
    void SetTimes(const COleDateTime& start, const COleDateTime& finish); // never ends before it begins
    void SetProgress(double progress);
    void SetLevel(int level) { Change(m_nLevel, level, LevelChanged); }
    void SetGroup(BOOL group) { Change(m_bGroup, group, GroupChanged); }
    void SetSelected(BOOL selected) { Change(m_bSelected, selected, SelectionChanged); }
    void SetVisible(BOOL visible) { Change(m_bVisible, visible, VisibilityChanged); }
    void NotifyChanged(int flags);

    // These tell nobody: call Update.
    BOOL m_bEnabled = TRUE;
    BOOL m_bTicked = FALSE;
    CString m_strDescription;
    COLORREF m_clrBar = CLR_DEFAULT; // the chart's
    COLORREF m_clrProgress = CLR_DEFAULT;
    DWORD m_dwData = 0;
    int m_nID = 0;

private:
    friend class CZynGanttItemStorageBase;
    friend class CZynGanttItemStorage;

    template <class Value>
    void Change(Value& member, const Value& value, int flag)
    {
        // Without this test a listener that sets the same value back would start an endless round.
        if (member == value)
            return;
        member = value;
        NotifyChanged(flag);
    }

    // Not owned by the item. Null means that changes are reported to nobody; once it is set,
    // AddItem refuses the item.
    CZynGanttItemStorageBase* m_pOwner = nullptr;
    CString m_strName;
    COleDateTime m_start;
    COleDateTime m_finish;
    double m_dblProgress = 0;
    int m_nLevel = 0;
    BOOL m_bVisible = TRUE;
    BOOL m_bSelected = FALSE;
    BOOL m_bGroup = FALSE;
};
