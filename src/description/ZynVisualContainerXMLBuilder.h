/*
 * Turns the info records of a description into live objects. For a gauge, CreateGauge picks the
 * class from the type of the info and hands both to BuildGaugeFromInfo, which sets what gauges
 * have in common and then runs the step for that kind; the step for dials comes back to
 * CreateGauge for sub-gauges. The Configure steps fill an object that already exists from its
 * info. The public steps are virtual, so a derived class can replace one and keep the rest.
 */
#pragma once
// Makes the objects that a description speaks of, and puts them into a container. Programs with objects of their own
// derive from it.

#include "description/ZynVisualContainerXML.h"

class CZynCircularGaugeImpl;
class CZynCircularGaugeInfo;
class CZynControlHostInfo;
class CZynDiagramVisualContainer;
class CZynDiagramVisualInfo;
class CZynDiagramVisualObject;
class CZynGaugeImpl;
class CZynGaugeInfo;
class CZynStaticGaugeImpl;
class CZynStaticGaugeInfo;
class CZynTagCloud;
class CZynTagCloudInfo;
class CZynTreeMap;
class CZynTreeMapInfo;
class CZynWinUIBaseInfo;
class CZynWinUIBaseObject;
class CZynWinUITiles;
class CZynWinUITilesInfo;
class CZynWndHostVisualInfo;

class CZynVisualContainerXMLBuilder
{
public:
    // Keeps a reference, so the description has to outlive the builder.
    explicit CZynVisualContainerXMLBuilder(CZynVisualContainerXML& description) : m_description(description) {}
    virtual ~CZynVisualContainerXMLBuilder() = default;

    // Adds the objects to those that are there.
    virtual void BuildContainer(CZynVisualContainer* container);
    // The caller's; null for a kind that nobody knows.
    virtual CZynBaseVisualObject* CreateElement(CZynVisualElementInfo& info, CZynVisualContainer* container);
    virtual void ConfigureElement(CZynBaseVisualObject* object, CZynVisualElementInfo& info);

    // Null when the info describes no known gauge. The container may be null as well, as it is for
    // a sub-gauge, whose DPI the dial then sets.
    virtual CZynBaseVisualObject* CreateGauge(CZynVisualElementInfo& info, CZynVisualContainer* container);
    // Gauge and info must be of matching kinds: a pair that doesn't fit gets the common settings
    // and nothing of its own kind.
    virtual void BuildGaugeFromInfo(CZynGaugeImpl* gauge, CZynGaugeInfo& info);
    virtual CZynBaseVisualObject* CreateDiagramObject(CZynVisualElementInfo& info, CZynVisualContainer* container);
    virtual void ConfigureDiagramObject(CZynDiagramVisualObject* object, CZynDiagramVisualInfo& info);
    virtual CZynBaseVisualObject* CreateControlHost(CZynVisualElementInfo& info, CZynVisualContainer* container);
    virtual void ConfigureControlHost(CZynWndHostVisualObject* object, CZynWndHostVisualInfo& info);
    virtual void ConfigureElementBase(CZynBaseVisualObject* object, const CZynVisualElementInfo& info);
    virtual void ConfigureTilesObject(CZynWinUIBaseObject* object, const CZynWinUIBaseInfo& info);
    virtual void ConfigureImage(CZynImage& image, const CZynImageInfo& info);

private:
    static void AdoptDpi(CZynBaseVisualObject& object, const CZynVisualContainer* container);
    void AddToDiagram(CZynDiagramVisualContainer& diagram);
    void ConfigureTagCloud(CZynTagCloud& cloud, const CZynTagCloudInfo& info);
    void ConfigureTreeMap(CZynTreeMap& map, const CZynTreeMapInfo& info);
    void ConfigureTiles(CZynWinUITiles& tiles, const CZynWinUITilesInfo& info);
    void BuildCircularGauge(CZynCircularGaugeImpl& gauge, CZynCircularGaugeInfo& info);
    void BuildStaticGauge(CZynStaticGaugeImpl& gauge, CZynStaticGaugeInfo& info);
    CZynImage MakeImage(const CZynImageInfo& info);

    CZynVisualContainerXML& m_description;
};
