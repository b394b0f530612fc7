using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.GameBase.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>Searches for clubs. Some clubs are shown before the player has entered anything.</summary>
internal sealed class SearchSection : Node
{
    /// <summary>By how many members the limits for the size of a club change at each press.</summary>
    private const int STEP = 5;

    private readonly ClubSearch m_Wanted = Drafts.Instance.Of(static () => new ClubSearch());
    private readonly TextField m_Name;
    private readonly Button m_Place, m_Members, m_Search;
    private readonly Toggle m_Eligible;
    private readonly InfoBalloon m_SizeBalloon = new(hangs: true) { Position = new Vector2(107, 290) };
    private readonly ListWell m_List = new() { Size = new Vector2(1340, 636), Padding = new Edges(10, 10, 4, 10) };
    private readonly Loader m_Loader = new(120) { Active = false };
    private readonly Label m_None = new("", TextLook.Faint, 30) { MaxWidth = 1100, Wraps = true, Active = false };
    private bool m_IsOutdated;

    /// <summary>What the player was searching for when the visible clubs were found.</summary>
    private (string Name, CommunityLocation Place, int Least, int Most, bool OnlyEligible) m_Sought;

    public SearchSection()
    {
        LeavesCursor = true;
        m_Name = new TextField(Text.Key("CLUB_NAME_HINT"), type: 28)
        {
            Name = "ClubNameField",
            Size = new Vector2(396, 84),
            Position = new Vector2(-472, 326),
            Limit = ClubNames.LONGEST,
            Takes = PlainText.Takes,
            Value = m_Wanted.Name
        };
        m_Name.Changed += written => m_Wanted.Name = written;
        m_Name.Submitted += _ => m_Search?.Press();
        m_Place = new Button("ui/btn_naked_small", Text.Key(m_Wanted.Location.NameLanguageKey), ChoosePlace, 28)
        { Icon = "icons/globe", Size = new Vector2(272, 84), Position = new Vector2(-130, 326) };
        m_Members = new Button("ui/btn_naked_small", Sizes, ChooseSizes, 28)
        {
            Name = "ClubSizeButton",
            Icon = "icons/friends",
            Size = new Vector2(186, 84),
            Position = new Vector2(107, 326),
        };
        m_Eligible = new Toggle(m_Wanted.OnlyEligible, ChooseEligible, width: 116) { Name = "EligibleToggle", Position = new Vector2(266, 326) };
        m_Search = new Button("ui/btn_orange", Text.Key("SEARCH"), Search, 34)
        { Name = "SearchButton", Size = new Vector2(180, 92), Position = new Vector2(580, 326) };
        Add(
            m_Name, m_Place, m_Members, m_Eligible, m_Search,
            new Label(Text.Key("ONLY_WHERE_I_MAY_JOIN"), TextLook.DarkBold, 23)
            { Size = new Vector2(150, 70), Wraps = true, LineHeight = 1.15f, Pivot = Anchors.Left, Position = new Vector2(332, 326) },
            new Node { Y = -58, Content = { m_List, m_Loader, m_None } },
            m_SizeBalloon);
    }

    private static int Most => CommunityManager.Instance.Config.Config.MaxMembers;

    protected override void OnEnable() => Hear(CommunityEvents.OnNotTakenIn, SearchAgain);

    /// <summary>Shows the results of the previous search until the new ones have arrived.</summary>
    protected override void OnStart()
    {
        if (m_Wanted.Found is { } found) Show(found);
        _ = m_Search.Locked(Search);
    }

    private void ChoosePlace() => PopupManager.Instance.Show(new LocationChoice(m_Wanted.Location, location =>
    {
        (m_Wanted.Location, m_Place.Text) = (location, Text.Key(location.NameLanguageKey));
        SearchAgain();
    }));

    private string Sizes => $"{m_Wanted.Least} – {m_Wanted.Most}";

    /// <summary>Lets the player choose how many members a club has at least and at most.</summary>
    private void ChooseSizes() => m_SizeBalloon.Show(Text.Key("MEMBERS"), new Column
    {
        Spacing = 10,
        Content =
        {
            new StepRow("icons/friends", "CLUB_SIZE_LEAST", () => m_Wanted.Least, step => Math.Clamp(Next(m_Wanted.Least, step), 1, m_Wanted.Most),
                least => Choose((int)least, m_Wanted.Most), width: 540) { Name = "LeastMembers" },
            new StepRow("icons/friends", "CLUB_SIZE_MOST", () => m_Wanted.Most, step => Math.Clamp(Next(m_Wanted.Most, step), m_Wanted.Least, Most),
                most => Choose(m_Wanted.Least, (int)most), width: 540) { Name = "MostMembers" },
        },
    });

    /// <summary>Returns the next multiple of five, upwards or downwards. Single steps would take dozens of presses.</summary>
    private static int Next(int size, int direction) => direction > 0 ? (size / STEP + 1) * STEP : (size - 1) / STEP * STEP;

    private void Choose(int least, int most)
    {
        (m_Wanted.Least, m_Wanted.Most) = (least, most);
        foreach (var row in m_SizeBalloon.Find<StepRow>()) row.Refresh();
        m_Members.Text = Sizes;
        SearchAgain();
    }

    private void ChooseEligible(bool isOn)
    {
        m_Wanted.OnlyEligible = isOn;
        SearchAgain();
    }

    /// <summary>Starts a search. If one is running, the next one starts when it has ended.</summary>
    private void SearchAgain()
    {
        m_IsOutdated = true;
        _ = m_Search.Locked(Search);
    }

    private Text WhyNone(CommunitySearchResponseData? found) => Text.Key(found switch
    {
        null => "CLUBS_NOT_FOUND_NOW",
        { Reason: CommunityRefusal.LEFT_TOO_MANY } => "COMMUNITY_JOIN_FAILED_JOINED_TOO_MANY_COMMUNITIES",
        _ when m_Wanted.OnlyEligible => "NO_CLUB_TO_JOIN_FOUND",
        _ => "NO_CLUBS_FOUND",
    });

    private async Task Search()
    {
        do
        {
            m_IsOutdated = false;
            await SearchOnce();
        }
        while (m_IsOutdated && !IsDestroyed);
    }

    private async Task SearchOnce()
    {
        m_None.Active = false;
        m_Loader.Active = m_Wanted.Found is not { Communities.Count: > 0 };
        var sought = (m_Name.Value, m_Wanted.Location, m_Wanted.Least, m_Wanted.Most, m_Eligible.IsOn);
        var found = await CommunityManager.Instance.SearchCommunity(new()
        {
            Name = m_Name.Value,
            LocationId = m_Wanted.Location.CommunityLocationId,
            MinMemberCount = m_Wanted.Least,
            MaxMemberCount = m_Wanted.Most,
            OnlyEligibleTeams = m_Eligible.IsOn,
        });
        if (IsDestroyed || m_IsOutdated) return;
        Show(found);
        if (sought != m_Sought) m_List.StartAtTop();
        m_Sought = sought;
    }

    /// <param name="found">Null if the search has failed.</param>
    internal void Show(CommunitySearchResponseData? found)
    {
        m_Wanted.Found = found;
        m_Loader.Active = false;
        m_List.Rows =
            found?.Communities.Select(static club => new ListRow(club.CommunityId, club.ToJson().ToJsonString(), () => new CommunitySearchItem(club))) ?? [];
        m_None.Text = WhyNone(found);
        m_None.Active = found is not { Communities.Count: > 0 };
    }
}

/// <summary>The player's latest search, with its results.</summary>
internal sealed class ClubSearch
{
    public string Name { get; set; } = "";
    public CommunityLocation Location { get; set; } = CommunityManager.Instance.Config.Locations.FirstOrDefault() ?? new();

    /// <summary>The smallest number of members.</summary>
    public int Least { get; set; } = 1;

    /// <summary>The largest number of members.</summary>
    public int Most { get; set; } = CommunityManager.Instance.Config.Config.MaxMembers;

    public bool OnlyEligible { get; set; } = CommunityManager.CanJoinOrCreateCommunity;
    public CommunitySearchResponseData? Found { get; set; }
}
