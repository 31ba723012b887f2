#pragma once

// Lets features use code from folders that they can't include. They call it through function pointers, which this
// function sets. For example, a button can open a popup of another feature. Call it once, at launch.
void linkFeatures();
