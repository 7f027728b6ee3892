/*
 * Describes live visual objects by filling info objects from them. Some methods fill an info the
 * caller passes by reference, while those returning a CZynVisualElementInfo pointer create it
 * themselves. For a gauge, CollectGaugeInfo picks the info, has CollectGaugeBase fill the shared
 * part, then hands over to the code for its kind, and dials lead back to CollectGaugeInfo for
 * their sub-gauges. The virtual methods let a subclass replace one such step and keep the rest.
 */
#pragma once
// Describes a container and what is in it, the other way round from the builder.

#include "description/ZynVisualContainerXML.h"

class CZynBaseVisualObject;
class CZynCircularGaugeImpl;
class CZynCircularGaugeInfo;
class CZynDiagramVisualInfo;
class CZynDiagramVisualObject;
class CZynGaugeImpl;
class CZynGaugeInfo;
class CZynStaticGaugeImpl;
class CZynStaticGaugeInfo;
class CZynTagCloud;
class CZynTreeMap;
class CZynWinUIBaseInfo;
class CZynWinUIBaseObject;
class CZynWinUITiles;
class CZynWndHostVisualInfo;

// What CZynVisualContainer::m_nXmlSaveOptions holds.
enum ZynXmlSaveOption : UINT {
    ZynSaveTags = 1,           // of tag clouds
    ZynSaveNodesAndImages = 2, // of tree maps; pictures anywhere
    ZynSaveTiles = 4,          // with the captions of their groups
    ZynSaveDpi = 16,
    // 31 is 1 + 2 + 4 + 8 + 16, so it also sets bit 8, which has no enumerator here.
    ZynSaveAll = 31,
};

class CZynVisualContainerXMLCollector
{
public:
    CZynVisualContainerXMLCollector(CZynVisualContainerXML& description, UINT saveOptions)
        : m_description(description), m_nSaveOptions(saveOptions)
    {
    }
    virtual ~CZynVisualContainerXMLCollector() = default;

    virtual void Collect(CZynVisualContainer* container);
    virtual void CollectContainer(CZynVisualContainer* container, CZynVisualContainerInfo& info);
    // The caller's; null for an object of a kind that descriptions don't know.
    virtual CZynVisualElementInfo* CollectElement(CZynBaseVisualObject* object);

    virtual void CollectElementBase(CZynBaseVisualObject* object, CZynVisualElementInfo& info);
    virtual void CollectTilesObject(CZynWinUIBaseObject* object, CZynWinUIBaseInfo& info);
    virtual CZynVisualElementInfo* CollectGaugeInfo(CZynGaugeImpl* gauge);
    virtual void CollectGaugeBase(CZynGaugeImpl* gauge, CZynGaugeInfo& info);
    virtual CZynVisualElementInfo* CollectDiagramObject(CZynDiagramVisualObject* object);
    virtual void CollectDiagramObjectBase(CZynDiagramVisualObject* object, CZynDiagramVisualInfo& info);
    virtual CZynVisualElementInfo* CollectControlHost(CZynWndHostVisualObject* object);
    virtual void CollectControlHostBase(CZynWndHostVisualObject* object, CZynWndHostVisualInfo& info);
    virtual void CollectImage(const CZynImage& image, CZynImageInfo& info);

private:
    void CollectCircularGauge(CZynCircularGaugeImpl& gauge, CZynCircularGaugeInfo& info);
    void CollectStaticGauge(CZynStaticGaugeImpl& gauge, CZynStaticGaugeInfo& info);
    CZynVisualElementInfo* CollectTagCloud(CZynTagCloud& cloud);
    CZynVisualElementInfo* CollectTreeMap(CZynTreeMap& map);
    CZynVisualElementInfo* CollectTiles(CZynWinUITiles& tiles);

    // Held by reference and not owned, so the description must outlive the collector.
    CZynVisualContainerXML& m_description;
    // A combination of ZynXmlSaveOption bits, fixed when the collector is made.
    const UINT m_nSaveOptions;
};
