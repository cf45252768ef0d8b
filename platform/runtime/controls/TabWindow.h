#pragma once

#include <vector>

struct AttributeBlock;

// Brings the labels of a tab in line with its pages, which come in their order; null is an invisible one,
// that has none. The same page stays in front; the first time it is the one that is selected by a property.
// What the tab itself has to say stands before the first label.
void vmRefreshTabWindow(AttributeBlock const& tab, std::vector<AttributeBlock const*> const& pages);
