#pragma once
// What a description says of one object in a visual container. Each kind of object has its own class here, named after
// the object's; Fields is the list of its tags, which is both read and written.

#include "core/TagFields.h"
#include "core/ZynXmlInfoBase.h"
#include "visual/ZynVisualEffect.h"

// A shadow or glow, with the colour and size that each colour theme has for it.
class CZynVisualEffectInfo : public CZynVisualEffect
{
public:
    explicit CZynVisualEffectInfo(BOOL alwaysWriteType = FALSE) : m_bAlwaysWriteType(alwaysWriteType) {}
    void Fields(TagFields& fields);

    BOOL m_bAlwaysWriteType;
};

// Where a picture comes from, and how it is changed.
class CZynImageInfo
{
public:
    void Fields(TagFields& fields);

    CZynXmlNameValue m_resource;
    CString m_strResourceType;
    CString m_strPath;
    CSize m_szIcon = CSize(0, 0);
    BOOL m_bAlphaIcon = FALSE;
    BOOL m_bIgnoreAlpha = FALSE;
    BOOL m_bMapTo3D = FALSE;
    double m_dblLightRatio = 1;
    CZynColor m_colorTheme;
    CZynSize m_szDestination;
};

// A value of an object: a gauge's pointer, a diagram's text.
class CZynVisualDataInfo
{
public:
    explicit CZynVisualDataInfo(LPCWSTR dataName) : m_strDataName(dataName) {}
    virtual ~CZynVisualDataInfo() = default;
    virtual void Fields(TagFields& fields);

    static std::unique_ptr<CZynVisualDataInfo> CreateByName(const CString& name); // null: there is no such kind

    // An empty one of the kind that the fields name, for TagFields::Objects; null where that is another kind.
    template <class Info>
    static std::unique_ptr<Info> CreateFromTag(TagFields& fields)
    {
        CString name;
        fields.Text(u"DATA_NAME", name);
        std::unique_ptr<CZynVisualDataInfo> data = CreateByName(name);
        Info* info = dynamic_cast<Info*>(data.get());
        if (info)
            (void)data.release();
        return std::unique_ptr<Info>(info);
    }

    const CString m_strDataName;
    double m_dblValue = 0;
};

class CZynVisualElementInfo : public CZynXmlElementInfo
{
public:
    using CZynXmlElementInfo::CZynXmlElementInfo;

    BOOL FromTag(const CString& text) override;
    void ToTag(CString& text) override;

    // Derived ones begin with their base's.
    virtual void Fields(TagFields& fields);
    virtual void EffectFields(TagFields& fields);
    // The present colours, and those of each colour theme of the container. While reading, the theme is a new one.
    virtual void ColorFields(TagFields& fields) {}
    virtual int GetVisualThemeCount() const { return 0; }
    virtual void VisualThemeFields(TagFields& fields, int index) {}

    // An empty one; null for a kind that nobody knows.
    static std::unique_ptr<CZynVisualElementInfo> CreateByName(const CString& name);
    static std::unique_ptr<CZynVisualElementInfo> CreateGaugeByName(const CString& name);
    static std::unique_ptr<CZynVisualElementInfo> CreateDiagramItemByName(const CString& name);
    static std::unique_ptr<CZynVisualElementInfo> CreateControlByName(const CString& name);

    // Of the kind that the fields name, for TagFields::Objects.
    template <auto Create>
    static std::unique_ptr<CZynVisualElementInfo> CreateFromTag(TagFields& fields)
    {
        CString name;
        fields.Text(u"ELEMENT_NAME", name);
        return Create(name);
    }

    CZynXmlNameValue m_id;
    CRect m_rect = CRect(0, 0, 0, 0); // in the container
    BOOL m_bVisible = TRUE;
    BOOL m_bEnabled = TRUE;
    BOOL m_bAutoDestroy = TRUE;
    CZynVisualEffectInfo m_effect;

protected:
    void ColorsAndThemes(TagFields& fields); // both blocks
};

using CZynVisualElementInfos = std::vector<std::unique_ptr<CZynVisualElementInfo>>;

// An object with a set of colours. Its theme's colours begin as those of a new set; ColorSetFields lists the set.
template <class Base, class Colors>
class CZynColoredInfo : public Base
{
public:
    using Base::Base;

    void ColorFields(TagFields& fields) override { ColorSetFields(fields, m_colors); }
    int GetVisualThemeCount() const override { return int(m_colorStates.looks.size()); }
    void VisualThemeFields(TagFields& fields, int index) override
    {
        Base::VisualThemeFields(fields, index);
        std::vector<Colors>& looks = m_colorStates.looks;
        if (fields.IsReading())
            looks.push_back(CreateColorSet());
        ColorSetFields(fields, fields.IsReading() ? looks.back() : looks[index]);
    }
    virtual void ColorSetFields(TagFields& fields, Colors& colors) = 0;
    virtual Colors CreateColorSet() const { return Colors(); }

    Colors m_colors = Colors();
    CZynStateList<Colors> m_colorStates; // one for each colour theme
};

// Hands an object and its description over as what they are. FALSE: they are of another kind.
template <class Object, class Info, class LiveObject, class Description, class Act>
BOOL WhereBothAre(LiveObject& object, Description& info, Act act)
{
    auto* live = dynamic_cast<Object*>(&object);
    auto* description = dynamic_cast<Info*>(&info);
    if (live && description)
        act(*live, *description);
    return live && description;
}
