/*
 * Five small SVG documents kept as compile-time strings, four icons and one wider scene. Between
 * them they use gradients, a style sheet, filters, reused shapes, a marker, clipping, masking and
 * text. Ids are unique only within one document (g names a gradient in two of them), so each
 * string has to be parsed on its own. The raw strings carry the delimiter svg because attributes
 * such as fill="url(#g)" contain the two characters that would end a plain one.
 */
#pragma once
// Icons and a drawing that use what such pictures usually do. The benchmark of SVG draws them, too.

namespace gallery
{

// Painted from back to front: the white sheet begins at y 11 and the front at y 13, so 2 units of
// the sheet stay visible. The first gradient stop has no offset and counts as 0.
constexpr const char* Folder = R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
  <defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="#ffd667"/><stop offset="1" stop-color="#f0a722"/>
  </linearGradient></defs>
  <path fill="#c67f12" d="M3 7.5A1.5 1.5 0 0 1 4.5 6H12l3 3h12.5A1.500 1.500 0 0 1 29 10.500V20H3z"/>
  <rect x="6" y="11" width="20" height="12" rx="1" fill="#fff"/>
  <path fill="url(#g)" d="M3 14.500A1.500 1.500 0 0 1 4.500 13h23a1.500 1.500 0 0 1 1.500 1.500v10a1.500 1.500 0 0 1-1.500 1.500h-23A1.500 1.500 0 0 1 3 24.500z"/>
</svg>)svg";

// The handle's style attribute beats the class rule, so it is 4.5 wide instead of 3. It starts
// about 10.6 from the lens's centre, and its round cap of 2.25 reaches back into the rim, which
// ends at 10.
constexpr const char* Search = R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
  <style>.rim { fill: none; stroke: #37474f; stroke-width: 3; stroke-linecap: round }</style>
  <defs><radialGradient id="g" cx="0.35" cy="0.3" r="0.8"><stop stop-color="#e3f6ff"/>
  <stop offset="1" stop-color="#5fb9ee"/></radialGradient></defs>
  <circle cx="13" cy="13" r="8.500" fill="url(#g)"/><circle class="rim" cx="13" cy="13" r="8.500"/>
  <path class="rim" style="stroke-width:4.500" d="M20.500 20.500l7 7"/>
</svg>)svg";

// The path data runs over a line break, which counts as white space, and goes on with a second
// subpath. The filter applies to the red circle alone.
constexpr const char* Bell = R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
  <defs><filter id="s"><feDropShadow dx="0.7" dy="0.9" stdDeviation="0.8" flood-opacity="0.5"/></filter></defs>
  <path fill="#5c6bc0" d="M15 4v1.500C10.500 6 7.500 9.500 7.500 14v6L5 23v2h22v-2l-2.500-3v-6c0-4.500-3-8-7.500-8.500V4z
    M13 26a3 3 0 0 0 6 0z"/>
  <circle cx="23" cy="9" r="6" fill="#e53935" filter="url(#s)"/>
  <path fill="none" stroke="#fff" stroke-width="2" stroke-linecap="round" d="M21.500 7.500l1.800-1.500v6"/>
</svg>)svg";

// The dot is defined around the origin without a fill: x and y of each use move it to a corner of
// the line, and its colour comes from the group around the uses.
constexpr const char* Share = R"svg(<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink"
    viewBox="0 0 32 32">
  <defs><g id="dot"><circle r="4"/></g></defs>
  <path fill="none" stroke="#00897b" stroke-width="2.500" d="M24 7.500L8 16l16 8.500"/>
  <g fill="#00695c"><use xlink:href="#dot" x="24" y="7.500"/><use xlink:href="#dot" x="8" y="16"/>
  <use xlink:href="#dot" x="24" y="24.500"/></g>
</svg>)svg";

// The mask names the gradient out before that is defined, so a reader has to cope with references
// to later elements. The marker's size counts in stroke widths: 9 times 2 gives 18 units. The
// even-odd rule leaves the star's middle empty.
constexpr const char* Scene = R"svg(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 220 120">
  <defs>
    <marker id="tip" viewBox="0 0 10 10" refX="9" refY="5" markerWidth="9" markerHeight="9">
      <path d="M0 0L10 5L0 10L3 5z" fill="#c62828"/></marker>
    <clipPath id="round"><circle cx="38" cy="86" r="26"/></clipPath>
    <mask id="fade"><rect x="76" y="60" width="64" height="52" fill="url(#out)"/></mask>
    <linearGradient id="out"><stop stop-color="#fff"/><stop offset="1" stop-color="#fff" stop-opacity="0"/>
    </linearGradient>
    <linearGradient id="sky" x2="0" y2="1"><stop stop-color="#1565c0"/><stop offset="1" stop-color="#90caf9"/>
    </linearGradient>
    <filter id="soft"><feGaussianBlur stdDeviation="2"/></filter>
  </defs>
  <g fill="none" stroke="#455a64" stroke-width="2">
    <path marker-end="url(#tip)" d="M10 44C30 4 60 4 80 40"/>
    <path stroke-dasharray="6 3" d="M92 44L132 12L132 44z" stroke-linejoin="round"/>
    <path stroke-width="7" stroke-linecap="round" stroke-linejoin="round" stroke="#7cb342" d="M148 38l12-22l12 22"/>
    <path stroke-width="7" stroke="#fb8c00" d="M186 38l12-22l12 22"/>
  </g>
  <g clip-path="url(#round)"><rect y="56" width="80" height="64" fill="url(#sky)"/>
    <path d="M0 120l30-40l14 16l8-8l30 32z" fill="#33691e"/><circle cx="50" cy="72" r="6" fill="#ffeb3b"/></g>
  <g mask="url(#fade)"><path fill="#6a1b9a" d="M76 60h64v52H76z"/></g>
  <path fill="#ad1457" fill-rule="evenodd" d="M172 56l17 52l-44-32h54l-44 32z"/>
  <circle cx="206" cy="100" r="9" fill="#00acc1" filter="url(#soft)"/>
  <text x="110" y="100" text-anchor="middle" font-size="15" fill="#fff">SVG</text>
</svg>)svg";

}
