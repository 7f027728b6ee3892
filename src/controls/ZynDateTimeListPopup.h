#pragma once
// The list of date and time values as a popup, which runs until the user has chosen.

#include "controls/ZynDateTimeList.h"
#include "menus/ZynPopupMenu.h"

struct CZynDateTimeListParams {
    enum FontKind { DefaultFont, OwnerFont, OwnerFontNotBold };

    BOOL bThemedLook = TRUE;
    BOOL bLargeFont = TRUE; // whatever fontKind says
    int nPages = CZynDateTimeList::DateOrTime;
    int nMonthFormat = 0;
    int nDateOrder = -1;
    int n12HourClock = -1;
    BOOL bTimePage = FALSE; // is shown first
    BOOL bWholeDateColumn = FALSE;
    BOOL bWholeTimeColumn = FALSE;
    int nFirstYear = -1;
    int nLastYear = -1;
    CString strOk = u"OK";
    CString strCancel = u"Cancel";
    CString strToday = u"&Today";
    int fontKind = OwnerFont;
    BOOL bShowToday = FALSE;
    BOOL bTranslate = FALSE;
    BOOL bKeepRunTimeLocale = FALSE;
};

class CZynDateTimeListPopup : public CZynPopupMenu
{
    DECLARE_DYNAMIC(CZynDateTimeListPopup)

public:
    CZynDateTimeListPopup(const COleDateTime* value, const CZynDateTimeListParams* newParams, HFONT font);

    // At a point of the screen; gives what was chosen, or 0.
    static DATE RunDateTimeListPopup(CWnd* owner, const COleDateTime* value, int x, int y,
                                     const CZynDateTimeListParams* params = nullptr);

    CZynPopupMenuBar* GetMenuBar() override { return &m_List; }
    void Accept(); // and close

    static inline COleDateTime m_Result; // of the popup that runs

protected:
    BOOL InitMenuBar() override;
    afx_msg void OnKeyDown(UINT character, UINT repCnt, UINT flags);
    afx_msg BOOL OnMouseWheel(UINT flags, short zDelta, CPoint point);
    DECLARE_MESSAGE_MAP()

private:
    CZynDateTimeList m_List;
    HFONT m_hFont; // the caller's
};
