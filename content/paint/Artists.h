#pragma once

#include "Gallery.h"
#include "Solid.h"

/// The models of the buildings, by name.
using City = std::map<std::string, Solid>;

/// Panels, buttons and controls.
void PaintInterface(Gallery& gallery);
/// Frames, marks, medals and money.
void PaintOrnaments(Gallery& gallery);
/// What cuts.txt lists of the freeciv-data package.
void CutPictures(Gallery& gallery, const std::filesystem::path& list);
/// Seals of skills, crafts and titles, banners, digits, chat faces and marks on cells.
void PaintEmblems(Gallery& gallery);
/// The flags of the players' houses.
void PaintFlags(Gallery& gallery);
/// Weapons, clothes, medicines and other things to carry.
void PaintItems(Gallery& gallery);
/// What the city grows, digs and makes.
void PaintGoods(Gallery& gallery);
/// What mines and hunters bring and merchants fetch.
void PaintWares(Gallery& gallery);
/// Heroes and heads.
void PaintPortraits(Gallery& gallery);
/// Soil, roads, rivers and canals, cell by cell.
void PaintGround(Gallery& gallery);
/// Walls, bridges, crops, hills and rocks: what the map puts together itself.
void BuildPieces(Gallery& gallery);
/// What buildings.txt describes.
City BuildCity(Gallery& gallery, const std::filesystem::path& list);
/// The pieces of tile maps and the marks of battlefields, some of them made of the above.
void PaintFields(Gallery& gallery);
/// The map of the neighbouring cities, and the badges on it.
void PaintCountry(Gallery& gallery);
/// The map of the whole world, small and in tiles, and the shapes of its regions, by the tables in that folder.
void PaintAtlas(Gallery& gallery, const std::filesystem::path& tables);
/// Views that fill the screen.
void PaintScenes(Gallery& gallery, const City& city);
