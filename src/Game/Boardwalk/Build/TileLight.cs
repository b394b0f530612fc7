using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Boardwalk.Build;

/// <summary>A light with leaves that breaks out of a tile when something new stands there.</summary>
internal static class TileLight
{
    private const float STAYS = 0.8f, FADE_SECONDS = 0.6f;

    /// <param name="onStreet">The layer above the street.</param>
    /// <param name="place">The position of what is new, on that layer.</param>
    public static void Shine(Node onStreet, Vector2 place)
    {
        var light = new Node
        {
            Position = place + new Vector2(0, 50),
            Content =
            {
                new Image("fx/rays", 900) { Light = true, Alpha = 0.75f, Tint = "#FFE08A" },
                new Image("fx/glow", 620) { Light = true, Tint = "#FFC65A" },
                Celebration.Burst(new Vector2(240, 60)),
            },
        };
        onStreet.Add(light);
        light.TweenAlpha(0, FADE_SECONDS, Ease.InQuad).Delay(STAYS).OnComplete(light.Destroy);
    }
}
