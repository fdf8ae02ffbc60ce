#pragma once

/// Lets the game read pictures (PNG, JPEG) and sounds (WAV) and write pictures (PNG).
void UseFileFormats();
