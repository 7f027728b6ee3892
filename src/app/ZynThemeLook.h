#pragma once
#include "platform/platform.h"

// What a theme wants of the frames that wear it: their ribbon and the tabs of their documents.
struct CZynThemeLook {
    static CZynThemeLook Of(int theme);

    BOOL m_bRibbonMainButtonTab = FALSE; // the application button is a tab
    BOOL m_bRibbonMinimizeButton = FALSE;
    BOOL m_bRibbonFlatMinimizeButton = FALSE; // an option: the theme decides where the button stands
    BOOL m_bRibbonMinimizeOnCategory = FALSE; // then it stands on the category, not beside the tabs
    BOOL m_bSetMainButtonLabel = TRUE;
    CString m_strMainButtonLabel; // newer themes: "File"; OnApplyThemeLook may translate it

    BOOL m_bApplyMDITabLook = TRUE;
    // In CZynMdiTabSettings:
    int m_nMDITabStyle = 3;  // m_nStyle
    int m_nMDITabValue1 = 0; // m_nCloseButtons
    int m_nMDITabValue2 = 0; // m_bAutoColor
    int m_nMDITabValue3 = 0; // this and the next: for frames of one's own
    int m_nMDITabValue4 = 0;
    int m_nMDITabValue5 = 1; // m_bBoldActiveTab
    int m_nMDITabValue6 = 1; // m_bPageFrame
};
