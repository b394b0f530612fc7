using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Core.Events;
using Quillfern.GameBase.Ui;

namespace Quillfern.Game.Leaderboards;

/// <param name="ItemId">The ring whose leaderboards are shown first. -1 for none.</param>
/// <param name="Period">The period: 0 for the week, 1 for the month, 2 for all time.</param>
public sealed record LeaderboardToSee(int ItemId = -1, int Period = 0) : IPopupArguments<LeaderboardPopup>
{
    /// <summary>
    /// The type of the leaderboard to show first, such as club points. If it is empty, <see cref="ItemId"/> decides. Without either, the player
    /// sees the first leaderboard of the list.
    /// </summary>
    public string Type { get; init; } = "";
}

public sealed class LeaderboardPopup : BasePopup<LeaderboardToSee>
{
    private const float BETWEEN_RENEWALS = 10;

    private Node m_Body = new();
    private LeaderboardPages? m_Pages;
    private Seconds? m_Renewed;

    protected override Node Build() => new PopupPanel(Text.Key("LEADERBOARDS"), Hide)
    {
        Size = new Vector2(1480, 900),
        Y = -16,
        Content = { (m_Body = new Node { Stretch = 0 }) },
    };

    protected override void OnShown()
    {
        Hear(TimeEvents.OnSecondPassed, Renew);
        Load(m_Body);
    }

    /// <summary>Replaces leaderboards that have ended, such as last week's, by their new ones.</summary>
    private async void Renew()
    {
        var boards = LeaderboardManager.Instance;
        if (m_Pages is not { IsDestroyed: false } before || !boards.HasNews || m_Renewed?.IsOver() == false) return;
        m_Renewed = new Seconds(BETWEEN_RENEWALS);
        if (!await boards.FetchLeaderboardData() || before != m_Pages || before.IsDestroyed) return;
        var body = before.Parent!;
        body.Clear();
        if (Fill(body, before.Seen) is { } pages) StateTransfer.Pass(before, pages);
    }

    /// <summary>Loads the leaderboards if necessary, and shows them. If the server doesn't answer, the earlier ones are shown.</summary>
    /// <param name="isWanted">Whether to load them in any case, because the player has asked for it.</param>
    private async void Load(Node body, bool isWanted = false)
    {
        body.Clear();
        var boards = LeaderboardManager.Instance;
        if (isWanted || boards.CanFetchLeaderboardData)
        {
            body.Add(new Loader(120));
            await boards.FetchLeaderboardData();
            if (body.IsDestroyed) return;
            body.Clear();
        }
        Fill(body, Arguments);
    }

    /// <summary>Shows the leaderboards. Returns null if there are none, or only those of rings whose tables are closed.</summary>
    private LeaderboardPages? Fill(Node body, LeaderboardToSee asked)
    {
        var pages = new LeaderboardPages(LeaderboardManager.Instance.Leaderboards, asked);
        m_Pages = pages.IsEmpty ? null : pages;
        body.Add(m_Pages ?? (Node)TryAgain(body));
        return m_Pages;
    }

    private Column TryAgain(Node body) => new()
    {
        Spacing = 40,
        Content =
        {
            new Label(Text.Key("NO_LEADERBOARDS"), TextLook.DarkBold, 34),
            new Button("ui/btn_orange", Text.Key("TRY_AGAIN"), () => Load(body, isWanted: true), 42) { Name = "TryAgainButton", Size = new Vector2(400, 112) },
        },
    };
}
