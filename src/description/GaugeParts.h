/*
 * Function templates that copy members of the same name between two types, so exchanging the
 * arguments turns the direction round. CopyLook takes care of the colours for scales, ranges,
 * level bars and pointers, and the circular scale builds on the plain one. Members of the target
 * that are not named here keep their values, so a new property has to be added here to travel.
 */
#pragma once
// Copies the parts of gauges: into their descriptions, and back.

#include "description/ZynCircularGaugeInfo.h"
#include "description/ZynLinearGaugeInfo.h"

namespace gaugeparts
{

// Of m_states only the looks are copied; whatever else the target keeps there stays as it was.
template <class From, class To>
void CopyLook(const From& from, To& to)
{
    to.m_colors = from.m_colors;
    to.m_states.looks = from.m_states.looks;
}

template <class From, class To>
void CopyScale(const From& from, To& to)
{
    CopyLook(from, to);
    to.m_dblStart = from.m_dblStart;
    to.m_dblFinish = from.m_dblFinish;
    to.m_dblStep = from.m_dblStep;
    to.m_dblOffset = from.m_dblOffset;
    to.m_strLabelFormat = from.m_strLabelFormat;
    to.m_dblMajorTickStep = from.m_dblMajorTickStep;
    to.m_dblMinorTickSize = from.m_dblMinorTickSize;
    to.m_dblMajorTickSize = from.m_dblMajorTickSize;
    to.m_nMinorTickStyle = from.m_nMinorTickStyle;
    to.m_nMajorTickStyle = from.m_nMajorTickStyle;
    to.m_nMinorTickPosition = from.m_nMinorTickPosition;
}

// Both angles are copied as they are, for closed scales as well; nothing is derived from
// m_bClosed.
template <class From, class To>
void CopyCircularScale(const From& from, To& to)
{
    CopyScale(from, to);
    to.m_dblStartAngle = from.m_dblStartAngle;
    to.m_dblFinishAngle = from.m_dblFinishAngle;
    to.m_bRotateLabels = from.m_bRotateLabels;
    to.m_bEquidistantLabels = from.m_bEquidistantLabels;
    to.m_bClosed = from.m_bClosed;
    to.m_bDrawLastTickMark = from.m_bDrawLastTickMark;
    to.m_bAnimationThroughStart = from.m_bAnimationThroughStart;
}

// m_nScale goes over unchanged and is not compared with the scales that the target has.
template <class From, class To>
void CopyRange(const From& from, To& to)
{
    CopyLook(from, to);
    to.m_nScale = from.m_nScale;
    to.m_dblStart = from.m_dblStart;
    to.m_dblFinish = from.m_dblFinish;
    to.m_dblStartWidth = from.m_dblStartWidth;
    to.m_dblFinishWidth = from.m_dblFinishWidth;
    to.m_dblOffset = from.m_dblOffset;
}

template <class From, class To>
void CopyLevelBar(const From& from, To& to)
{
    CopyLook(from, to);
    to.m_nScale = from.m_nScale;
    to.m_dblValue = from.m_dblValue;
    to.m_dblWidth = from.m_dblWidth;
    to.m_dblOffset = from.m_dblOffset;
    to.m_nStyle = from.m_nStyle;
}

template <class From, class To>
void CopyPointer(const From& from, To& to)
{
    CopyLook(from, to);
    to.m_nScale = from.m_nScale;
    to.m_dblValue = from.m_dblValue;
    to.m_dblWidth = from.m_dblWidth;
    to.m_nStyle = from.m_nStyle;
    // Kinds of pointers differ in the members from here on. Each is copied only if both types have
    // it and the assignment compiles: a CZynKnobPointerInfo has m_dblOffsetFromCenter but no
    // m_dblSize, so the first is copied and the second left out. A renamed member would drop out
    // without an error.
    if constexpr (requires { to.m_dblSize = from.m_dblSize; })
        to.m_dblSize = from.m_dblSize;
    if constexpr (requires { to.m_bExtraLength = from.m_bExtraLength; })
        to.m_bExtraLength = from.m_bExtraLength;
    if constexpr (requires { to.m_nPosition = from.m_nPosition; })
        to.m_nPosition = from.m_nPosition;
    if constexpr (requires { to.m_dblOffsetFromCenter = from.m_dblOffsetFromCenter; })
        to.m_dblOffsetFromCenter = from.m_dblOffsetFromCenter;
}

// The colours of an object, present ones and those of the container's themes.
template <class From, class To>
void CopyColors(const From& from, To& to)
{
    to.m_colors = from.m_colors;
    // The counterpart of CopyLook for types that call their states m_colorStates.
    to.m_colorStates.looks = from.m_colorStates.looks;
}

}
