#pragma once
// The commands that the user bound to double clicks in the application's views.

#include "platform/platform.h"

class CZynMouseManager : public CObject
{
    DECLARE_SERIAL(CZynMouseManager)

public:
    CZynMouseManager();
    ~CZynMouseManager() override;

    // The application tells which views there are, with an icon for the list in which the user chooses.
    void AddView(int iViewId, LPCTSTR lpszName, UINT uiIconId = 0);
    void GetViewNames(CStringList& listOfNames) const;
    int GetViewIdByName(LPCTSTR lpszName) const; // -1: none
    UINT GetViewIconId(int iViewId) const;
    UINT GetViewDblClickCommand(int iViewId) const; // 0: none
    void SetCommandForDblClick(int iViewId, UINT uiCmd);

    BOOL LoadState(LPCTSTR lpszProfileName = nullptr);
    BOOL SaveState(LPCTSTR lpszProfileName = nullptr);
    void Serialize(CArchive& ar) override;

private:
    CMap<CString, LPCTSTR, int, int> m_ViewsNames;
    CMap<int, int, UINT, UINT> m_ViewsToCommands;
    CMap<int, int, UINT, UINT> m_ViewsToIcons;
};

CZynMouseManager* GetMouseManager(); // null while there is none
