// The ribbon bar from its description.

#include "ribbon/ZynRibbonBar.h"
#include "ribbon/description/ZynRibbonBuilder.h"
#include "ribbon/description/ZynRibbonInfoLoader.h"

namespace
{

// The resource type that LoadFromResourceName asks for. LoadFromResource passes null for the type
// and leaves the choice to the loader.
constexpr LPCWSTR NamedType = u"RT_RIBBON_XML";

// Nothing is built of what can't be read.
template <class Read>
BOOL Load(CZynRibbonBar& bar, Read read)
{
    // Model and loader live only for this call, so the builder must leave nothing in the bar that
    // points into them.
    CZynRibbonXmlModel model;
    CZynRibbonInfoLoader loader(&model);
    if (!read(loader))
        return FALSE;
    CZynRibbonBuilder(model).ConstructRibbonBar(bar);
    return TRUE;
}

}

BOOL CZynRibbonBar::LoadFromResource(LPCTSTR name, HINSTANCE module)
{
    return Load(*this, [&](CZynRibbonInfoLoader& loader) { return loader.ReadFromResource(name, nullptr, module); });
}

BOOL CZynRibbonBar::LoadFromResource(UINT id, HINSTANCE module)
{
    // MAKEINTRESOURCEW packs the number into the pointer itself, so the overload must pass it on
    // and not read it as text.
    return LoadFromResource(MAKEINTRESOURCEW(id), module);
}

BOOL CZynRibbonBar::LoadFromResourceName(LPCTSTR name, HINSTANCE module)
{
    if (!Load(*this, [&](CZynRibbonInfoLoader& loader) { return loader.ReadFromResource(name, NamedType, module); }))
        return FALSE;
    // The other loading methods return without this call.
    ForceRecalcLayout();
    return TRUE;
}

BOOL CZynRibbonBar::LoadFromResourceName(UINT id, HINSTANCE module)
{
    return LoadFromResourceName(MAKEINTRESOURCEW(id), module);
}

BOOL CZynRibbonBar::LoadFromBuffer(LPCTSTR text)
{
    return Load(*this, [text](CZynRibbonInfoLoader& loader) { return loader.ReadFromBuffer(text); });
}
