#pragma once

#include "server/files/FileServer.h"

/// What the game fetches on demand, made from the sample content when it is asked for: the atlases of every appearance
/// that has a style, cut from the cast's sheets; the pictures of items; sounds.
FileServer::Maker SampleFiles();
