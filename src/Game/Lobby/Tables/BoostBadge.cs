using System.Numerics;
using System.Text.Json;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Hosting;
using Quillfern.Engine.Ui;
using Quillfern.Game.Core.Clock;
using Quillfern.Game.Core.Configuration;
using Quillfern.Game.Core.Events;
using Quillfern.Game.Lobby.Catalogue;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Catalogue;
using Quillfern.Protocol.Http;

namespace Quillfern.Game.Lobby.Tables;

/// <summary>At this table something counts more today: what, how much, and for how long.</summary>
internal sealed class BoostBadge : Node
{
    private readonly TableBoost m_Boost;
    private readonly Label m_Time = new("", TextLook.Gold, 24) { MaxWidth = 160 };

    private BoostBadge(TableBoost boost, string icon)
    {
        m_Boost = boost;
        Name = "BoostBadge";
        Add(new Frame("ui/label")
        {
            Size = new Vector2(236, 54),
            Content = { new Row { Spacing = 8, Content = { new Image(icon, 40), m_Time } } },
        });
    }

    /// <summary>Null where everything counts as always.</summary>
    public static BoostBadge? Of(Tournament table) =>
        Read().FirstOrDefault(boost => boost.TournamentId == table.SaloonId && boost.IsOn(TimeManager.Instance.GetLongServerTimeSeconds())) is { } boost && IconOf(boost) is { } icon
            ? new(boost, icon)
            : null;

    protected override void OnEnable()
    {
        TimeEvents.OnSecondPassed += Show;
        Show();
    }

    protected override void OnDisable() => TimeEvents.OnSecondPassed -= Show;

    private static string? IconOf(TableBoost boost) => boost.Type.ToUpperInvariant() switch
    {
        TableBoost.EXPERIENCE => "icons/star",
        TableBoost.LEAGUE_POINTS => "prizes/league_gold",
        _ => null,
    };

    private static IReadOnlyList<TableBoost> Read()
    {
        var text = DataPairManager.Instance.GetString(TableBoost.DATA_PAIR, removeBackslash: true);
        if (text.Length == 0) return [];
        try
        {
            var told = JsonElement.Parse(text);
            return told.ValueKind == JsonValueKind.Array ? [.. told.EnumerateArray().Select(HttpRecord.Read<TableBoost>)] : [];
        }
        catch (JsonException fault)
        {
            Log.Warning($"Nobody knows where more counts: {fault.Message}");
            return [];
        }
    }

    private void Show()
    {
        var left = m_Boost.EndTime - TimeManager.Instance.GetLongServerTimeSeconds();
        Alpha = left > 0 ? 1 : 0;
        m_Time.Text = $"{m_Boost.Text} · {Times.FormatTimeDays(left)}";
    }
}
