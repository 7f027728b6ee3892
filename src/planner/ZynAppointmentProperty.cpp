#include "planner/ZynAppointmentProperty.h"

IMPLEMENT_SERIAL(CZynAppointmentBaseProperty, CObject, VERSIONABLE_SCHEMA | 1)

IMPLEMENT_SERIAL(CZynAppointmentProperty, CZynAppointmentBaseProperty, VERSIONABLE_SCHEMA | 1)

CZynAppointmentProperty::CZynAppointmentProperty(const COleDateTime& value) {}

CZynAppointmentProperty::CZynAppointmentProperty(const COleDateTimeSpan& value) {}

CZynAppointmentProperty::CZynAppointmentProperty(const CString& value) {}

CZynAppointmentProperty::CZynAppointmentProperty(int value) {}

CZynAppointmentProperty* CZynAppointmentProperty::FromBool(BOOL value)
{
    return {};
}

CZynAppointmentBaseProperty& CZynAppointmentProperty::CopyFrom(const CZynAppointmentBaseProperty& other)
{
    static CZynAppointmentBaseProperty value;
    return value;
}

BOOL CZynAppointmentProperty::IsEqual(const CZynAppointmentBaseProperty& other) const
{
    return {};
}

void CZynAppointmentProperty::Serialize(CArchive& archive) {}

COleDateTime CZynAppointmentProperty::GetDateTime() const
{
    return {};
}

COleDateTimeSpan CZynAppointmentProperty::GetSpan() const
{
    return {};
}

BOOL CZynAppointmentProperty::GetBool() const
{
    return {};
}

int CZynAppointmentProperty::GetInt() const
{
    return {};
}

CString CZynAppointmentProperty::GetString() const
{
    return {};
}

IMPLEMENT_SERIAL(CZynAppointmentPropertyImages, CZynAppointmentBaseProperty, VERSIONABLE_SCHEMA | 1)

CZynAppointmentPropertyImages::CZynAppointmentPropertyImages(const CList<int, int>& images) {}

CZynAppointmentBaseProperty& CZynAppointmentPropertyImages::CopyFrom(const CZynAppointmentBaseProperty& other)
{
    static CZynAppointmentBaseProperty value;
    return value;
}

BOOL CZynAppointmentPropertyImages::IsEqual(const CZynAppointmentBaseProperty& other) const
{
    return {};
}

void CZynAppointmentPropertyImages::Serialize(CArchive& archive) {}

void CZynAppointmentPropertyImages::GetImages(CList<int, int>& images) const {}

IMPLEMENT_SERIAL(CZynAppointmentPropertyList, CObject, VERSIONABLE_SCHEMA | 1)

BOOL CZynAppointmentPropertyList::Add(UINT id, CZynAppointmentBaseProperty* property)
{
    return {};
}

void CZynAppointmentPropertyList::Set(UINT id, CZynAppointmentBaseProperty* property) {}

CZynAppointmentBaseProperty* CZynAppointmentPropertyList::Get(UINT id) const
{
    return {};
}

const CZynAppointmentProperty* CZynAppointmentPropertyList::GetValue(UINT id) const
{
    return {};
}

void CZynAppointmentPropertyList::GetNextProperty(POSITION& position, UINT& id,
                                                  CZynAppointmentBaseProperty*& property) const
{
}

void CZynAppointmentPropertyList::RemoveAll() {}

void CZynAppointmentPropertyList::CopyFrom(const CZynAppointmentPropertyList& other) {}

BOOL CZynAppointmentPropertyList::IsEqual(const CZynAppointmentPropertyList& other) const
{
    return {};
}

void CZynAppointmentPropertyList::Serialize(CArchive& archive) {}
