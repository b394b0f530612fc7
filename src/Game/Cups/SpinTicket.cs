using System.Numerics;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Motion;
using Quillfern.Engine.Ui;
using Quillfern.Game.Items;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Lobby.Tables;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Items;
using Quillfern.Protocol.Lobby;

namespace Quillfern.Game.Cups;

/// <summary>A ticket for the wheel: what it costs and what can be won with it. A press chooses it.</summary>
internal sealed class SpinTicket : Pressable
{
    private const int COLOURS = 4, PILES = 3;
    private const float RESTING = 0.95f;

    private static readonly TextLook m_GoldOnPaper = TextLook.DarkBold with { Name = "GoldOnPaper", Top = "#C9600E", Bottom = "#9A3E08" };

    private readonly Action m_Choose;
    private readonly Frame m_Light = new("ui/frame_lit") { Size = new Vector2(672, 424), Y = 2 };
    private readonly Image m_Tick = new("ui/tick_on", 84) { Position = new Vector2(-300, 170) };

    /// <param name="fee">The item that pays for the ticket. Null if the player has none.</param>
    /// <param name="isOnly">Whether the wheel has only this ticket. It then names the three highest prizes.</param>
    public SpinTicket(SpinAndPlayConfig level, ItemData? fee, int number, bool isOnly, Action choose)
    {
        m_Choose = choose;
        Name = $"Ticket_{level.Buyin}";
        Size = new Vector2(660, 400);
        Add(m_Light);
        Add(new Image($"cups/ticket_{number % COLOURS + 1}", 660));
        Add(fee is null
            ? new Image($"lobby/pile_{Math.Min(number + 1, PILES)}", 276) { Position = new Vector2(-122, 14) }
            : new Image(fee.Drawing, 240) { Position = new Vector2(-136, 14) });
        Add(Line(Text.Key("BUY_IN"), TextLook.Faint, 26, 112));
        Add(Line(fee is null ? Amounts.Written(level.Buyin) : Text.Key("ONE_TICKET"), TextLook.DarkBold, 66, 60));
        Add(Line(Text.Key("MOST_TO_WIN"), TextLook.Faint, 24, -2));
        Add(Line(MostToWin(level, isOnly), m_GoldOnPaper, 42, -42));
        var hasLeagues = TournamentManager.Instance.HasLeagues;
        Add(new Row
        {
            Pivot = Anchors.Left,
            Position = new Vector2(20, -94),
            Spacing = 6,
            Content =
            {
                new Image("icons/star", 36), new Label($"{level.XpMultiplier}×", TextLook.DarkBold, 24),
                new Image("icons/league_points", 36) { Active = hasLeagues },
                new Label($"{level.LpMultiplier}×", TextLook.DarkBold, 24) { Active = hasLeagues },
            },
        });
        Add(m_Tick);
        IsChosen = false;
        Scale = new Vector2(RESTING);
    }

    public bool IsChosen
    {
        get;
        set
        {
            field = m_Light.Active = m_Tick.Active = IsSilent = value;
            this.TweenScale(value ? 1 : RESTING, 0.15f, Ease.OutQuad).Replacing();
        }
    }

    protected override void OnPress() => m_Choose();

    private static string MostToWin(SpinAndPlayConfig level, bool isOnly) => isOnly
        ? string.Join(" · ", TableFacts.PrizesOf(level).OrderDescending().Take(3).Select(static prize => Amounts.ShortFormatNumber(prize, 1_000)))
        : Amounts.Written(level.MaxPrize);

    private static Label Line(Text text, TextLook look, float type, float y) =>
        new(text, look, type) { Pivot = Anchors.Left, Position = new Vector2(21, y), MaxWidth = 226 };
}
