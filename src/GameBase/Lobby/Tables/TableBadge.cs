using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Clock;
using Quillfern.GameBase.Core.Configuration;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Lobby.Catalogue;
using Quillfern.GameBase.Net.Pictures;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Lobby;

namespace Quillfern.GameBase.Lobby.Tables;

/// <summary>
/// Marks a table that is special today: it belongs to an event, is open for a limited time, or has a <see cref="TableBoost"/>. The badge
/// shows the time left, or the time until the table opens.
/// </summary>
public sealed class TableBadge : Node
{
    public const float WIDTH = 236;

    private const float ICON = 40;

    /// <summary>The size of the icons if a table has several boosts, and how much the icons overlap, so that the text keeps its room.</summary>
    private const float SMALL_ICON = 34, OVERLAP = 14;

    private readonly Text m_What;
    private readonly long m_EndTime;
    private readonly Label m_Time = new("", TextLook.Gold, 24) { MaxWidth = 160 };

    private TableBadge(Node icon, long endTime, Text what = default)
    {
        (m_What, m_EndTime, Name) = (what, endTime, "TableBadge");
        Plate = new Frame("ui/label")
        {
            Size = new Vector2(WIDTH, 54),
            Content = { new Row { Spacing = 8, Content = { icon, m_Time } } },
        };
        Add(Plate);
    }

    private Frame Plate { get; }

    /// <summary>Returns the badge for a table. Null if nothing is special about it.</summary>
    public static TableBadge? Of(Tournament table) => OfEvent(table) ?? OfTime(table) ?? OfBoost(table);

    /// <summary>
    /// When the next <see cref="TableBoost"/> begins or ends, in server seconds. The highest possible number if there is none.
    /// </summary>
    public static long NextTurn => Boosts.SelectMany(static boost => (long[])[boost.StartTime, boost.EndTime])
        .Where(static turn => turn > TimeManager.Instance.GetLongServerTimeSeconds()).DefaultIfEmpty(long.MaxValue).Min();

    private static IEnumerable<TableBoost> Boosts => ((string[])[TableBoost.DATA_PAIR, TableBoost.LATER_PAIR])
        .SelectMany(static pair => DataPairManager.Instance.GetRecords<TableBoost>(pair));

    protected override void OnEnable()
    {
        Hear(TimeEvents.OnSecondPassed, Show);
        Show();
    }

    /// <summary>
    /// Returns by how much the table multiplies experience and league points now. During a <see cref="TableBoost"/>, this is more than usual.
    /// </summary>
    public static (double Experience, double LeaguePoints) FactorsAt(Tournament table)
    {
        var boosts = BoostsAt(TournamentManager.EventOf(table)?.Data.Original ?? table.SaloonId);
        return (Factor(TableBoost.EXPERIENCE, table.Template.XpMultiplier), Factor(TableBoost.LEAGUE_POINTS, table.Template.LpMultiplier));

        double Factor(string type, double usual) =>
            boosts.FirstOrDefault(boost => boost.Type.Equals(type, StringComparison.OrdinalIgnoreCase)) is { Factor: > 0 and var factor } ? factor : usual;
    }

    private static TableBadge? OfEvent(Tournament table) => TournamentManager.EventOf(table) is not { } running ? null
        : Dyed(table, running.Data.EndDate, BoostsAt(running.Data.Original) is [var boost, ..] ? WordsOf(boost) : default);

    /// <summary>Makes a badge with the emblem and the colour of its table. If the table has none, the badge has a clock.</summary>
    private static TableBadge Dyed(Tournament table, long endTime, Text what = default)
    {
        var icon = table.Visuals is { TournamentLogoUrl: { Length: > 0 } logo }
            ? new RemotePicture(logo) { Size = new Vector2(ICON) } : new Image("icons/clock", ICON);
        var badge = new TableBadge(icon, endTime, what);
        if (Colour.TryParse(table.Visuals?.TournamentColor, out var colour))
            (badge.Plate.Picture, badge.Plate.Tint, badge.m_Time.Look) = (Stage.Current.Host.Pictures["ui/tag"], colour, TextLook.Light);
        return badge;
    }

    /// <summary>Makes a badge with an icon for each boost of the table. All of them multiply by the same factor.</summary>
    private static TableBadge? OfBoost(Tournament table)
    {
        if (BoostsAt(table.SaloonId) is not [var boost, ..] boosts) return null;
        var icons = new Row { Spacing = -OVERLAP };
        foreach (var icon in boosts.Select(IconOf).OfType<string>()) icons.Add(new Image(icon, boosts.Count > 1 ? SMALL_ICON : ICON));
        return icons.Children.Count > 0 ? new(icons, boost.EndTime, WordsOf(boost)) : null;
    }

    private static TableBadge? OfTime(Tournament table) =>
        table.LimitedTime ? Dyed(table, table.IsAnnouncing ? table.StartTime : table.EndTime) : null;

    /// <summary>
    /// Returns the usual multiplier, dimmed, and today's. The usual one isn't crossed out, since a line makes a small 1 look like a 4. It
    /// is left out if a server doesn't send it.
    /// </summary>
    private static Text WordsOf(TableBoost boost) =>
        Text.Marked($"{(boost.OldValue > 0 ? $"<color=#A89F8D>{boost.OldValue}×</color> " : "")}{Text.Escape(boost.Text)} · ");

    private static IReadOnlyList<TableBoost> BoostsAt(int saloon)
    {
        var now = TimeManager.Instance.GetLongServerTimeSeconds();
        return [.. Boosts.Where(boost => boost.TournamentId == saloon && boost.IsOn(now))];
    }

    private static string? IconOf(TableBoost boost) => boost.Type.ToUpperInvariant() switch
    {
        TableBoost.EXPERIENCE => "icons/star",
        TableBoost.LEAGUE_POINTS => "prizes/league_gold",
        _ => null,
    };

    private void Show()
    {
        var left = TimeManager.Instance.SecondsUntil(m_EndTime);
        Alpha = left > 0 ? 1 : 0;
        m_Time.Text = Text.Marked(m_What.Value + Times.FormatTimeDays(left));
    }
}
