#include "core/ZynUILanguageManager.h"

#include "core/ZynResourceData.h"

namespace
{

struct Table {
    LPCTSTR name;
    int categories[3];
};

constexpr Table Tables[24] = {
    {u"commandLabels", {0, 1, 19}},
    {u"ribbonPanels", {2, 2, 2}},
    {u"ribbonCategories", {3, 3, 3}},
    {u"ribbonContexts", {4, 4, 4}},
    {u"ribbonOptions", {5, 5, 5}},
    {u"messageStrings", {6, 7, 7}},
    {u"controlBars", {8, 8, 8}},
    {u"toolboxPages", {9, 9, 9}},
    {u"toolboxItems", {10, 10, 10}},
    {u"propertyGridItems", {11, 11, 11}},
    {u"propertyGridDescriptions", {12, 12, 12}},
    {u"propertyGridOptions", {13, 13, 13}},
    {u"propertyGridCommands", {14, 14, 14}},
    {u"controlValues", {15, 15, 15}},
    {u"gaugeLabels", {16, 16, 16}},
    {u"taskPaneGroups", {17, 17, 17}},
    {u"taskPaneItems", {18, 18, 18}},
    {u"outlookBarPages", {20, 20, 20}},
    {u"dialogCaptions", {21, 21, 21}},
    {u"contextMenuNames", {22, 22, 22}},
    {u"winUITileNames", {23, 23, 23}},
    {u"winUITileHeaders", {24, 24, 24}},
    {u"winUITileDescriptions", {25, 25, 25}},
    {u"customItems", {26, 26, 26}},
};

}

CZynUILanguageManager* GetUILanguageManager()
{
    static CZynUILanguageManager manager;
    return &manager;
}

CZynUILanguageManager::CZynUILanguageManager() = default;

CMapStringToString* CZynUILanguageManager::GetCategoryMap(int category)
{
    for (size_t i = 0; i < std::size(Tables); i++) {
        for (int number : Tables[i].categories) {
            if (number == category)
                return &m_maps[i];
        }
    }
    return nullptr;
}

CMapStringToString* CZynUILanguageManager::GetCategoryMap(LPCTSTR name)
{
    for (size_t i = 0; i < std::size(Tables); i++) {
        if (CString(Tables[i].name) == name)
            return &m_maps[i];
    }
    return nullptr;
}

BOOL CZynUILanguageManager::TranslateString(CString& text, int category, void* context, BOOL onlyWhenActive)
{
    if ((onlyWhenActive && !m_bActive) || text.IsEmpty())
        return FALSE;
    CMapStringToString* map = GetCategoryMap(category);
    CString translation;
    if (map && map->Lookup(text, translation)) {
        text = translation;
        return TRUE;
    }
    if (!m_translator)
        return FALSE;
    BOOL store = TRUE;
    LPCTSTR answer = m_translator(text, category, context, onlyWhenActive, &store);
    if (!answer)
        return FALSE;
    translation = answer;
    if (store && map)
        map->SetAt(text, translation);
    text = translation;
    return TRUE;
}

void CZynUILanguageManager::LoadString(UINT id, CString& out, const CString& defaultText)
{
    if (!m_bActive || !out.LoadString(id))
        out = defaultText;
    TranslateString(out, MessageString);
}
