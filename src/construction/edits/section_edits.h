#pragma once

#include "construction/section_node.h"

// Changes of the section tree itself, without a question whether the construction can be built: that is for those who
// call them.

void resetSectionToLeaf(SectionNode& section); // a fixed pane; what its parts held is gone

// A leaf becomes two, the first one with its opening. A section that is already cut that way gets one more part at its
// end; one that is cut the other way stays as it is.
void splitSection(SectionNode& section, SplitDirection direction);
void splitChildSegment(
    SectionNode& parent, int child); // halves the child's room: what it holds stays in the first half

// The part behind the cut goes, the one before it takes its room. Without a last cut the section is a fixed pane.
void removeSectionDivision(SectionNode& section, int cut);

// Inside of a sash. Each of them keeps the older fields of the leaf in step.
void splitLeafInnerArea(SectionNode& leaf, SplitDirection direction); // or its last cell, when it is cut the other way
void splitInnerCell(SectionNode& leaf, const QString& cellId, SplitDirection direction);
void removeInnerDivision(SectionNode& leaf, const QString& nodeId, int cut);

// Inside of one half of a shtulp leaf, which is cut in one direction only: another one starts anew.
void splitShtulpHalf(SectionNode& leaf, bool isLeft, SplitDirection direction);
void removeShtulpHalfDivision(SectionNode& leaf, bool isLeft, int cut);
