#pragma once
// Tree maps: groups in groups, and leaves with values.

#include "description/ZynVisualElementInfo.h"

class CZynBaseTreeMapNodeInfo
{
public:
    explicit CZynBaseTreeMapNodeInfo(LPCWSTR nodeName) : m_strNodeName(nodeName) {}
    virtual ~CZynBaseTreeMapNodeInfo() = default;
    virtual void Fields(TagFields& fields);

    static std::unique_ptr<CZynBaseTreeMapNodeInfo> CreateByName(const CString& name); // null: neither of the two
    static std::unique_ptr<CZynBaseTreeMapNodeInfo> CreateFromTag(TagFields& fields);

    const CString m_strNodeName;
    CString m_strLabel;
};

class CZynTreeMapNodeInfo : public CZynBaseTreeMapNodeInfo
{
public:
    CZynTreeMapNodeInfo() : CZynBaseTreeMapNodeInfo(u"TreeMapNode") {}
    void Fields(TagFields& fields) override;

    double m_dblValue = 0;
    CZynBrush m_brFill; // empty: a shade of its group's
};

class CZynTreeMapGroupInfo : public CZynBaseTreeMapNodeInfo
{
public:
    CZynTreeMapGroupInfo();
    void Fields(TagFields& fields) override;

    double m_dblHorzMargin = 1;
    double m_dblVertMargin = 1;
    CZynTextFormat m_textFormat; // the interface's own font
    CZynBrush m_brFill;
    CZynBrush m_brText;
    BOOL m_bKeepColors = FALSE;
    std::vector<std::unique_ptr<CZynBaseTreeMapNodeInfo>> m_nodes;
};

class CZynTreeMapInfo : public CZynVisualElementInfo
{
public:
    CZynTreeMapInfo() : CZynVisualElementInfo(u"TreeMap") {}
    void Fields(TagFields& fields) override;

    int m_nLayoutType = 1;
    CZynTreeMapGroupInfo m_root;
};
