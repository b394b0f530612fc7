using System.Numerics;
using Quillfern.Engine;
using Quillfern.Engine.Drawing;
using Quillfern.Engine.Ui;
using Quillfern.Game.Ui;
using Quillfern.Protocol.Chat;
using Quillfern.Protocol.Community;

namespace Quillfern.Game.Community;

/// <summary>The lane with all banners. Shows clubs at once, before anything is written.</summary>
internal sealed class SearchSection : Node
{
    private static readonly (int From, int To)[] m_Parts = [(1, 10), (11, 25), (26, int.MaxValue)];

    /// <summary>At first all sizes, then small clubs, and always larger ones.</summary>
    private readonly (int From, int To)[] m_Sizes =
        [(1, Most), .. m_Parts.Where(static size => size.From <= Most).Select(static size => (size.From, Math.Min(size.To, Most)))];

    private readonly TextField m_Name;
    private readonly Button m_Place, m_Members, m_Search;
    private readonly Toggle m_Eligible;
    private readonly Node m_Found = new() { Y = -58 };
    private CommunityLocation m_Location;
    private int m_Size;

    public SearchSection()
    {
        m_Location = CommunityManager.Instance.Config.Locations.FirstOrDefault() ?? new();
        m_Name = new TextField(Text.Key("CLUB_NAME_HINT"), type: 28)
        { Name = "ClubNameField", Size = new Vector2(396, 84), Position = new Vector2(-472, 326), Limit = ClubNames.LONGEST, Takes = PlainText.Takes };
        m_Name.Submitted += _ => m_Search?.Press();
        m_Place = new Button("ui/btn_naked_small", Text.Key(m_Location.NameLanguageKey), ChoosePlace, 28)
        { Icon = "icons/globe", Size = new Vector2(272, 84), Position = new Vector2(-130, 326) };
        m_Members = new Button("ui/btn_naked_small", WordsFor(0), ChooseSize, 28)
        { Name = "ClubSizeButton", Icon = "icons/friends", Size = new Vector2(186, 84), Position = new Vector2(107, 326) };
        m_Eligible = new Toggle(CommunityManager.CanJoinOrCreateCommunity, width: 116) { Name = "EligibleToggle", Position = new Vector2(266, 326) };
        m_Search = new Button("ui/btn_orange", Text.Key("SEARCH"), Search, 34) { Name = "SearchButton", Size = new Vector2(180, 92), Position = new Vector2(580, 326) };
        foreach (var part in (Node[])
        [
            m_Name, m_Place, m_Members, m_Eligible, m_Search,
            new Label(Text.Key("ONLY_WHERE_I_MAY_JOIN"), TextLook.DarkBold, 23)
            { Size = new Vector2(150, 70), Wraps = true, LineHeight = 1.15f, Pivot = Anchors.Left, Position = new Vector2(332, 326) },
            m_Found,
        ]) Add(part);
    }

    private static int Most => CommunityManager.Instance.Config.Config.MaxMembers;

    protected override void OnStart() => _ = m_Search.Locked(Search);

    private void ChoosePlace() => PopupManager.Instance.Show(new LocationChoice(m_Location, location =>
    {
        (m_Location, m_Place.Text) = (location, Text.Key(location.NameLanguageKey));
        _ = m_Search.Locked(Search);
    }));

    private string WordsFor(int size) => $"{m_Sizes[size].From} – {m_Sizes[size].To}";

    /// <summary>Each press takes the next one.</summary>
    private void ChooseSize()
    {
        m_Size = (m_Size + 1) % m_Sizes.Length;
        m_Members.Text = WordsFor(m_Size);
        _ = m_Search.Locked(Search);
    }

    private static Text WhyNone(CommunitySearchResponseData? found) => Text.Key(found switch
    {
        null => "CLUBS_NOT_FOUND_NOW",
        { Reason: CommunityRefusal.LEFT_TOO_MANY } => "COMMUNITY_ERROR_LEFT_TOO_MANY",
        _ => "NO_CLUBS_FOUND",
    });

    private async Task Search()
    {
        m_Found.Clear();
        m_Found.Add(new Loader(120));
        var found = await CommunityManager.Instance.SearchCommunity(new()
        {
            Name = m_Name.Value,
            LocationId = m_Location.CommunityLocationId,
            MinMemberCount = m_Sizes[m_Size].From,
            MaxMemberCount = m_Sizes[m_Size].To,
            OnlyEligibleTeams = m_Eligible.IsOn,
        });
        if (!IsDestroyed) Show(found);
    }

    /// <param name="found">Null when nobody has answered.</param>
    internal void Show(CommunitySearchResponseData? found)
    {
        m_Found.Clear();
        var list = new Column { Spacing = 8, Padding = new Edges(10, 10, 4, 10), FillsAcross = true, Size = new Vector2(1296, 0), Anchor = Anchors.TopLeft };
        foreach (var club in found?.Communities ?? []) list.Add(new CommunitySearchItem(club));
        m_Found.Add(new ScrollWell { Size = new Vector2(1340, 636), Content = { list } });
        if (found is not { Communities.Count: > 0 }) m_Found.Add(new Label(WhyNone(found), TextLook.Faint, 30) { MaxWidth = 1100, Wraps = true });
    }
}
