#pragma once
// A toolbar's button that drops a calendar. All buttons of its command show the same date.

#include <map>

#include "bars/toolbars/ZynToolbarMenuButton.h"
#include "controls/ZynCalendarBar.h"
#include "menus/ZynPopupMenu.h"

class CZynCalendarMenuButton : public CZynToolbarMenuButton
{
    DECLARE_SERIAL(CZynCalendarMenuButton)

public:
    CZynCalendarMenuButton();
    CZynCalendarMenuButton(UINT id, int image, LPCTSTR text = nullptr);

    const COleDateTime& GetDate() const { return m_Date; }
    virtual void SetDate(const COleDateTime& date,
                         BOOL notify = TRUE); // with notify all that show the command's date

    // What was last chosen for a command, whichever button or bar it was; 0: nothing.
    static COleDateTime GetCommandDate(UINT command);
    static void StoreCommandDate(UINT command, const COleDateTime& date) { m_mapDates[command] = date; }

    void Serialize(CArchive& archive) override;
    void CopyFrom(const CZynToolbarButton& other) override;
    void OnChangeParentWnd(CWnd* parent) override;
    BOOL HasBadge() const override { return FALSE; }
    CZynPopupMenu* CreatePopupMenu(CZynPopupMenu* parentMenu = nullptr) override;
    BOOL IsEmptyMenuAllowed() const override { return TRUE; }

private:
    static inline std::map<UINT, COleDateTime> m_mapDates;

    COleDateTime m_Date;
    int m_nReserved[4] = {-1, -1, -1, 0}; // of the stored form
};

class CCalendarPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CCalendarPopup)

public:
    CCalendarPopup(const COleDateTime& date, UINT commandId) : m_Bar(date, commandId) {}

    CZynPopupMenuBar* GetMenuBar() override { return &m_Bar; }
    CZynCalendarBar& GetCalendarBar() { return m_Bar; }
    CZynToolBar* CreateTearOffBar(CFrameWnd* frame, UINT id, LPCTSTR title) override;

    BOOL m_bInCustomizeMode = FALSE; // may open then, too

protected:
    afx_msg int OnCreate(LPCREATESTRUCT createStruct);
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    DECLARE_MESSAGE_MAP()

private:
    CZynCalendarBar m_Bar;
};
