#include "planner/ZynAppointmentProperty.h"

#include <cmath>

#include "planner/OwnedObjects.h"

IMPLEMENT_SERIAL(CZynAppointmentBaseProperty, CObject, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynAppointmentProperty, CZynAppointmentBaseProperty, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynAppointmentPropertyImages, CZynAppointmentBaseProperty, VERSIONABLE_SCHEMA | 1)
IMPLEMENT_SERIAL(CZynAppointmentPropertyList, CObject, VERSIONABLE_SCHEMA | 1)

// --- One value

CZynAppointmentProperty::CZynAppointmentProperty(const COleDateTime& value) : m_Value(value) {}

CZynAppointmentProperty::CZynAppointmentProperty(const COleDateTimeSpan& value) : m_Value(value.m_span) {}

CZynAppointmentProperty::CZynAppointmentProperty(const CString& value) : m_Value(value) {}

CZynAppointmentProperty::CZynAppointmentProperty(int value) : m_Value(LONG(value)) {}

CZynAppointmentProperty* CZynAppointmentProperty::FromBool(BOOL value)
{
    auto* property = new CZynAppointmentProperty;
    property->m_Value = COleVariant(value != FALSE);
    return property;
}

CZynAppointmentBaseProperty& CZynAppointmentProperty::CopyFrom(const CZynAppointmentBaseProperty& other)
{
    if (const auto* value = DYNAMIC_DOWNCAST(CZynAppointmentProperty, &other))
        m_Value = value->m_Value;
    return *this;
}

BOOL CZynAppointmentProperty::IsEqual(const CZynAppointmentBaseProperty& other) const
{
    const auto* value = DYNAMIC_DOWNCAST(CZynAppointmentProperty, &other);
    return value && (value == this || m_Value == value->m_Value);
}

void CZynAppointmentProperty::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << m_Value;
        return;
    }
    COleVariant value;
    archive >> value;
    switch (value.vt) {
    case VT_DATE:
    case VT_R8:
    case VT_BOOL:
    case VT_BSTR:
    case VT_I4: m_Value = std::move(value); break;
    default: AfxThrowArchiveException(CArchiveException::badClass, archive.m_strFileName);
    }
}

COleDateTime CZynAppointmentProperty::GetDateTime() const
{
    COleVariant value = m_Value;
    value.ChangeType(VT_DATE);
    return COleDateTime(value.date);
}

COleDateTimeSpan CZynAppointmentProperty::GetSpan() const
{
    COleVariant value = m_Value;
    value.ChangeType(VT_R8);
    return COleDateTimeSpan(value.dblVal);
}

BOOL CZynAppointmentProperty::GetBool() const
{
    COleVariant value = m_Value;
    value.ChangeType(VT_BOOL);
    return value.boolVal != VARIANT_FALSE;
}

int CZynAppointmentProperty::GetInt() const
{
    COleVariant value = m_Value;
    value.ChangeType(VT_I4);
    return value.lVal;
}

CString CZynAppointmentProperty::GetString() const
{
    COleVariant value = m_Value;
    value.ChangeType(VT_BSTR);
    return CString(value.bstrVal, int(SysStringLen(value.bstrVal)));
}

// --- Images

CZynAppointmentPropertyImages::CZynAppointmentPropertyImages(const CList<int, int>& images)
{
    for (POSITION position = images.GetHeadPosition(); position;)
        m_lsImages.AddTail(images.GetNext(position));
}

CZynAppointmentBaseProperty& CZynAppointmentPropertyImages::CopyFrom(const CZynAppointmentBaseProperty& other)
{
    const auto* images = DYNAMIC_DOWNCAST(CZynAppointmentPropertyImages, &other);
    if (images && images != this)
        images->GetImages(m_lsImages);
    return *this;
}

BOOL CZynAppointmentPropertyImages::IsEqual(const CZynAppointmentBaseProperty& other) const
{
    const auto* images = DYNAMIC_DOWNCAST(CZynAppointmentPropertyImages, &other);
    if (!images || images->m_lsImages.GetCount() != m_lsImages.GetCount())
        return FALSE;
    POSITION mine = m_lsImages.GetHeadPosition(), theirs = images->m_lsImages.GetHeadPosition();
    while (mine) {
        if (m_lsImages.GetNext(mine) != images->m_lsImages.GetNext(theirs))
            return FALSE;
    }
    return TRUE;
}

void CZynAppointmentPropertyImages::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << int(m_lsImages.GetCount());
        for (POSITION position = m_lsImages.GetHeadPosition(); position;)
            archive << m_lsImages.GetNext(position);
        return;
    }
    int count, image;
    archive >> count;
    if (count < 0 || ULONGLONG(count) > archive.GetBytesLeft() / sizeof image)
        AfxThrowArchiveException(CArchiveException::endOfFile, archive.m_strFileName);
    while (count-- > 0) {
        archive >> image;
        m_lsImages.AddTail(image);
    }
}

void CZynAppointmentPropertyImages::GetImages(CList<int, int>& images) const
{
    images.RemoveAll();
    for (POSITION position = m_lsImages.GetHeadPosition(); position;)
        images.AddTail(m_lsImages.GetNext(position));
}

// --- The list

BOOL CZynAppointmentPropertyList::Add(UINT id, CZynAppointmentBaseProperty* property)
{
    if (HasProperty(id))
        return FALSE;
    m_Properties[id] = property;
    return TRUE;
}

void CZynAppointmentPropertyList::Set(UINT id, CZynAppointmentBaseProperty* property)
{
    delete std::exchange(m_Properties[id], property);
}

CZynAppointmentBaseProperty* CZynAppointmentPropertyList::Get(UINT id) const
{
    const auto* entry = m_Properties.PLookup(id);
    return entry ? entry->value : nullptr;
}

BOOL CZynAppointmentPropertyList::Read(UINT id, VARTYPE type, COleVariant& value) const
{
    const auto* property = DYNAMIC_DOWNCAST(CZynAppointmentProperty, Get(id));
    return property && VariantChangeType(&value, &property->GetValue(), 0, type) == S_OK;
}

BOOL CZynAppointmentPropertyList::Read(UINT id, COleDateTime& value) const
{
    COleVariant read;
    if (!Read(id, VT_DATE, read) || COleDateTime(read.date).GetStatus() != COleDateTime::valid)
        return FALSE;
    value = COleDateTime(read.date);
    return TRUE;
}

BOOL CZynAppointmentPropertyList::Read(UINT id, COleDateTimeSpan& value) const
{
    COleVariant read;
    if (!Read(id, VT_R8, read) || !std::isfinite(read.dblVal))
        return FALSE;
    value = COleDateTimeSpan(read.dblVal);
    return TRUE;
}

BOOL CZynAppointmentPropertyList::Read(UINT id, CString& value) const
{
    COleVariant read;
    if (!Read(id, VT_BSTR, read))
        return FALSE;
    value = CString(read.bstrVal, int(SysStringLen(read.bstrVal)));
    return TRUE;
}

BOOL CZynAppointmentPropertyList::Read(UINT id, int& value) const
{
    COleVariant read;
    if (!Read(id, VT_I4, read))
        return FALSE;
    value = read.lVal;
    return TRUE;
}

void CZynAppointmentPropertyList::GetNextProperty(POSITION& position, UINT& id,
                                                  CZynAppointmentBaseProperty*& property) const
{
    m_Properties.GetNextAssoc(position, id, property);
}

void CZynAppointmentPropertyList::RemoveAll()
{
    for (POSITION position = GetStartPosition(); position;) {
        UINT id;
        CZynAppointmentBaseProperty* property;
        GetNextProperty(position, id, property);
        delete property;
    }
    m_Properties.RemoveAll();
}

void CZynAppointmentPropertyList::CopyFrom(const CZynAppointmentPropertyList& other)
{
    if (&other == this)
        return;
    RemoveAll();
    for (POSITION position = other.GetStartPosition(); position;) {
        UINT id;
        CZynAppointmentBaseProperty* property;
        other.GetNextProperty(position, id, property);
        if (property)
            Set(id, property->Clone());
    }
}

BOOL CZynAppointmentPropertyList::IsEqual(const CZynAppointmentPropertyList& other) const
{
    if (other.GetCount() != GetCount())
        return FALSE;
    for (POSITION position = GetStartPosition(); position;) {
        UINT id;
        CZynAppointmentBaseProperty* property;
        GetNextProperty(position, id, property);
        const CZynAppointmentBaseProperty* theirs = other.Get(id);
        if (property && (!theirs || property->IsNotEqual(*theirs)))
            return FALSE;
    }
    return TRUE;
}

void CZynAppointmentPropertyList::Serialize(CArchive& archive)
{
    if (archive.IsStoring()) {
        archive << int(GetCount());
        for (POSITION position = GetStartPosition(); position;) {
            UINT id;
            CZynAppointmentBaseProperty* property;
            GetNextProperty(position, id, property);
            archive << id;
            archive.WriteObject(property);
        }
        return;
    }
    RemoveAll();
    int count;
    archive >> count;
    while (count-- > 0) {
        UINT id;
        archive >> id;
        auto property = ReadOwned<CZynAppointmentBaseProperty>(archive, RUNTIME_CLASS(CZynAppointmentBaseProperty));
        if (property)
            Set(id, property.release());
    }
}
