#pragma once
// How the tabs of documents look and what they do.

#include "platform/platform.h"

struct CZynMdiTabSettings {
    void Serialize(CArchive& ar); // what a stored state holds of it

    int m_nLocation = 1;     // CZynBaseTabWnd::Location
    int m_nStyle = 3;        // CZynTabWnd::Style
    int m_nCloseButtons = 0; // CZynTabWnd::CloseButtons; none: the next one decides
    BOOL m_bActiveTabCloseButton = FALSE;
    BOOL m_bIcons = FALSE;           // of the documents
    BOOL m_bStripCloseButton = TRUE; // beside the tabs
    BOOL m_bToolTipCallback = FALSE; // tooltips ask for their texts when shown
    BOOL m_bAutoColor = FALSE;
    BOOL m_bDarkColors = FALSE;
    BOOL m_bTabList = FALSE; // a menu of all tabs instead of scroll buttons
    int m_nTabListGlyph = -1;
    BOOL m_bAutoHideScrollButtons = FALSE;
    BOOL m_bTabSwap = TRUE;
    int m_nBorderSize = -1; // -1: the usual one
    BOOL m_bPageFrame = TRUE;
    BOOL m_bBoldActiveTab = TRUE;
    BOOL m_bMediumFont = FALSE;
    BOOL m_bMultipleSelection = FALSE; // selected tabs move together
    BOOL m_bCloseOnMiddleClick = TRUE;
    int m_nExtraHeight = 0;              // of the tabs
    BOOL m_bHighButtons = FALSE;         // the buttons beside the tabs are as high as these
    int m_nInsertPosition = 0;           // CZynBaseTabWnd::InsertPosition of new documents
    BOOL m_bActivateLastVisible = FALSE; // after the active tab was closed
    BOOL m_bReuseGroups = FALSE;         // removed groups come back
    BOOL m_bEqualGroups = FALSE;         // a new group makes all alike in size
    BOOL m_bNewTab = FALSE;              // a button for a new document behind the last tab
    CString m_strNewTabLabel;
};
