using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Cups;

/// <summary>The blinds of a cup, drawn as stairs with a pawn at their foot.</summary>
internal sealed class BlindStairs : Node
{
    private const int MOST = 7;
    private const float WIDTH = 124, LOWEST = 66, RISE = 30;

    /// <summary>Amounts from here on are shortened, since a step has no room for two long ones.</summary>
    private const long SHORTENED_FROM = 1_000;

    public BlindStairs(TournamentTemplate cup)
    {
        Add(new Candle(0.8f) { Position = new Vector2(-396, 108), Scale = new Vector2(0.62f) });
        var seconds = cup.BlindRaiseAfterSeconds;
        var minutes = seconds % 60 == 0 ? Amounts.Written(seconds / 60) : Times.ShortFormatTimeMinutes(seconds);
        var pace = seconds == 60 ? Text.Key("BLINDS_CLIMB_EVERY_MINUTE") : Text.Key("BLINDS_CLIMB_EVERY_X", ("MINUTES", minutes));
        Add(new Label(pace, TextLook.DarkBold, 28)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-352, 122),
            MaxWidth = 740,
        });
        Add(new Label(Text.Key("STARTING_AMOUNT_X", ("AMOUNT", Amounts.Written(cup.TournamentStartingChips))), TextLook.Faint, 24)
        {
            Pivot = Anchors.Left,
            Position = new Vector2(-352, 86),
            MaxWidth = 740,
        });
        foreach (var (i, level) in cup.BlindLevels.Take(MOST).Index())
        {
            var step = new Frame(i == 0 ? "cups/step_lit" : "cups/step")
            {
                Pivot = Anchors.Bottom,
                Size = new Vector2(WIDTH, LOWEST + i * RISE),
                Position = new Vector2((i - MOST / 2) * WIDTH, -190),
                Scale = new Vector2(1, 0),
                Content =
                {
                    new Label($"{TableFacts.Short(level.SmallBlind, SHORTENED_FROM)} / {TableFacts.Short(level.BigBlind, SHORTENED_FROM)}", TextLook.Light, 24)
                    { Anchor = Anchors.Top, Pivot = Anchors.Centre, Y = -45, MaxWidth = 112 },
                },
            };
            step.TweenScale(1, 0.3f, Ease.OutBack).Delay(0.35f + i * 0.04f);
            Add(step);
        }
        var pawn = new Image("board/pawn_ember", 76) { Position = new Vector2(-372, 60), Alpha = 0 };
        pawn.TweenAlpha(1, 0.1f, Ease.Linear).Delay(0.7f);
        pawn.TweenY(-76, 0.33f, Ease.OutBounce).Delay(0.7f);
        Add(pawn);
    }
}
