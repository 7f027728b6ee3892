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
    void AddView(int viewId, LPCTSTR name, UINT iconId = 0);
    void GetViewNames(CStringList& listOfNames) const;
    int GetViewIdByName(LPCTSTR name) const; // -1: none
    UINT GetViewIconId(int viewId) const;
    UINT GetViewDblClickCommand(int viewId) const; // 0: none
    void SetCommandForDblClick(int viewId, UINT cmd);

    BOOL LoadState(LPCTSTR profileName = nullptr);
    BOOL SaveState(LPCTSTR profileName = nullptr);
    void Serialize(CArchive& ar) override;

private:
    CMap<CString, LPCTSTR, int, int> m_ViewsNames;
    CMap<int, int, UINT, UINT> m_ViewsToCommands;
    CMap<int, int, UINT, UINT> m_ViewsToIcons;
};

CZynMouseManager* GetMouseManager(); // null while there is none
