/*
 * Joins language and country of the first locale SDL lists, leaving out null parts, and frees the
 * list.
 */
#include "app/DesktopLanguage.h"

#include <SDL2/SDL.h>

std::string DesktopLanguage()
{
    std::string language;
    if (SDL_Locale* preferred = SDL_GetPreferredLocales())
    {
        if (preferred->language) language = preferred->language;
        if (preferred->country) language += std::string("_") + preferred->country;
        SDL_free(preferred);
    }
    return language;
}
