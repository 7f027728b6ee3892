#pragma once
// Every text that the library shows passes through here and may be replaced by a translation.

#include "platform/platform.h"

class CZynUILanguageManager
{
public:
    // What a text stands on; each kind has a table of its own, some share one.
    enum Category {
        CommandLabel = 0,
        RibbonPanel = 2,
        RibbonCategory = 3,
        RibbonContext = 4,
        RibbonOption = 5,
        MessageString = 6,
        ControlBar = 8,
        ToolBoxPage = 9,
        ToolBoxItem = 10,
        PropertyItem = 11,
        ControlValue = 15,
        GaugeLabel = 16,
        TaskGroup = 17,
        TaskItem = 18,
        OutlookBarPage = 20,
        DialogCaption = 21,
        ContextMenuName = 22,
        TileName = 23,
        CustomItem = 26,
    };
    // Answers a text it knows, or null. It may clear `store` to be asked again for the same text.
    using Translator = LPCTSTR (*)(const CString& text, int category, void* context, BOOL onlyWhenActive, BOOL* store);

    CZynUILanguageManager();
    virtual ~CZynUILanguageManager() = default;

    CMapStringToString* GetCategoryMap(int category); // null for numbers without a table
    CMapStringToString* GetCategoryMap(LPCTSTR name);
    BOOL TranslateString(CString& text, int category, void* context = nullptr, BOOL onlyWhenActive = FALSE);
    // The library's own text in the language in force, else the given one.
    void LoadString(UINT id, CString& out, const CString& defaultText);

    BOOL IsActive() const { return m_bActive; }
    void SetActive(BOOL active) { m_bActive = active; }
    void SetTranslator(Translator translator) { m_translator = translator; }

private:
    Translator m_translator = nullptr;
    CMapStringToString m_maps[24];
    BOOL m_bActive = FALSE;
};

CZynUILanguageManager* GetUILanguageManager(); // never null
