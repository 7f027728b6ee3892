#include "description/ZynTreeMapInfo.h"

#include "core/ZynSystemInfo.h"

void CZynBaseTreeMapNodeInfo::Fields(TagFields& fields)
{
    CString name = m_strNodeName;
    fields.Text(u"NAME", name);
}

std::unique_ptr<CZynBaseTreeMapNodeInfo> CZynBaseTreeMapNodeInfo::CreateByName(const CString& name)
{
    if (name == u"TreeMapNode")
        return std::make_unique<CZynTreeMapNodeInfo>();
    if (name == u"TreeMapGroup")
        return std::make_unique<CZynTreeMapGroupInfo>();
    return nullptr;
}

std::unique_ptr<CZynBaseTreeMapNodeInfo> CZynBaseTreeMapNodeInfo::CreateFromTag(TagFields& fields)
{
    CString name;
    fields.Text(u"NAME", name);
    return CreateByName(name);
}

void CZynTreeMapNodeInfo::Fields(TagFields& fields)
{
    CZynBaseTreeMapNodeInfo::Fields(fields);
    fields.Double(u"VALUE", m_dblValue);
    fields.Text(u"LABEL", m_strLabel);
    fields.Brush(u"FILL_BRUSH", m_brFill, FALSE);
}

CZynTreeMapGroupInfo::CZynTreeMapGroupInfo() : CZynBaseTreeMapNodeInfo(u"TreeMapGroup")
{
    LOGFONT font;
    SystemInfo().m_fontRegular.GetLogFont(&font);
    m_textFormat = CZynTextFormat(font);
    m_textFormat.SetTextAlignment(2);
    m_textFormat.SetParagraphAlignment(2);
    m_textFormat.SetClip(TRUE);
}

void CZynTreeMapGroupInfo::Fields(TagFields& fields)
{
    CZynBaseTreeMapNodeInfo::Fields(fields);
    fields.Text(u"LABEL", m_strLabel);
    fields.Double(u"MARGIN_HORZ", m_dblHorzMargin, 1);
    fields.Double(u"MARGIN_VERT", m_dblVertMargin, 1);
    fields.TextFormat(u"TEXTFORMAT", m_textFormat);
    fields.Brush(u"FILL_BRUSH", m_brFill, FALSE);
    fields.Brush(u"TEXT_BRUSH", m_brText, FALSE);
    fields.Bool(u"KEEP_COLORS", m_bKeepColors);
    fields.Objects(u"NODES", u"NODE", m_nodes, CZynBaseTreeMapNodeInfo::CreateFromTag, FALSE);
}

void CZynTreeMapInfo::Fields(TagFields& fields)
{
    CZynVisualElementInfo::Fields(fields);
    fields.Int(u"LAYOUT_TYPE", m_nLayoutType, 1, 0, 1);
    fields.Block(u"ROOT", [this](TagFields& root) { m_root.Fields(root); });
}
