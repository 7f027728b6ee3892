#pragma once
#include "ribbon/ZynRibbonButtonsGroup.h"
#include "ribbon/ZynRibbonLabel.h"

// The recent files in the application menu, those that the user has pinned first.
class CZynRibbonRecentFilesList : public CZynRibbonButtonsGroup
{
    DECLARE_DYNCREATE(CZynRibbonRecentFilesList)

public:
    virtual void FillList() {}

    BOOL m_bShowPins = FALSE;
    BOOL m_bLargeEntries = TRUE; // in a simplified ribbon
};

// The heading.
class CZynRecentFileLabel : public CZynRibbonLabel
{
    DECLARE_DYNCREATE(CZynRecentFileLabel)

public:
    explicit CZynRecentFileLabel(LPCTSTR text = nullptr) : CZynRibbonLabel(text) {}
};

// One file; its tooltip is the path.
class CZynRecentFileButton : public CZynRibbonButton
{
    DECLARE_DYNCREATE(CZynRecentFileButton)

public:
    enum : UINT { PinnedFileCommand = UINT(-2) };

    BOOL m_bShowPin = FALSE;
    BOOL m_bPinned = FALSE;
};
