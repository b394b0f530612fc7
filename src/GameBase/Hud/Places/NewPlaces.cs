using System.Collections;
using Quillfern.Engine;
using Quillfern.GameBase.Core.Storage;
using Quillfern.GameBase.Lobby.Hub;
using Quillfern.GameBase.Ui;

namespace Quillfern.GameBase.Hud.Places;

/// <summary>
/// Lets new buttons appear in the village one after the other, while the player is looking at the lobby. At the player's first visit to the
/// lobby, all buttons that they can use are there from the start.
/// </summary>
/// <param name="places">The buttons of the village.</param>
/// <param name="greet">Says a few words about a button that has just appeared. Ends when they have disappeared.</param>
internal sealed class NewPlaces(IReadOnlyList<BaseHUDButton> places, Func<PassingWords, IEnumerator> greet) : Component, IUpdate
{
    private const string KNOWN = "knownPlaces", UNREAD = "unreadPlaces";
    private const float BEFORE = 1;

    private readonly HashSet<HudPlace> m_Known = [];

    /// <summary>Buttons that have appeared, but about which the player hasn't read Mr Halvestra's words yet.</summary>
    private readonly HashSet<HudPlace> m_Unread = [];
    private bool m_IsBusy;

    /// <summary>
    /// Deletes the record of the buttons that the player has seen. At the next visit to the lobby, all buttons are there from the start.
    /// </summary>
    public static void Reset() => SaveAndLoadProxy.Instance.Delete(KNOWN);

    public void Update()
    {
        for (var i = 0; i < places.Count; i++)
            if (places[i] is { Active: true, IsStillToCome: false } place && !m_Known.Contains(place.Place)) place.IsStillToCome = true;
        if (m_IsBusy || !Attention.IsFreeFor(Unasked.Reminder)) return;
        for (var i = 0; i < places.Count; i++)
            if (places[i] is { Active: true } next && (next.IsStillToCome || m_Unread.Contains(next.Place)))
            {
                Run(Bring(next));
                return;
            }
    }

    /// <summary>
    /// Loads which buttons the player has seen. The features have already hidden the buttons that the player can't use yet.
    /// </summary>
    protected override void OnStart()
    {
        if (SaveAndLoadProxy.Instance.HasKey(KNOWN))
        {
            m_Known.UnionWith(Load(KNOWN));
            m_Unread.UnionWith(Load(UNREAD));
        }
        else
        {
            m_Known.UnionWith(places.Where(static place => place.Active).Select(static place => place.Place));
            Save();
        }
    }

    private IEnumerator Bring(BaseHUDButton place)
    {
        m_IsBusy = true;
        if (place.IsStillToCome)
        {
            yield return new Seconds(BEFORE);
            if (Attention.IsFreeFor(Unasked.Reminder)) DropIn(place);
        }
        // The player needs no explanation of a place where they have been, for example from a table.
        if (VisitedPlaces.Contains(place.Place)) MarkAsRead();
        else if (m_Unread.Contains(place.Place))
            yield return greet(new(place.Place, place.Greeting, MarkAsRead, () => !VisitedPlaces.Contains(place.Place)));
        m_IsBusy = false;

        void MarkAsRead()
        {
            if (m_Unread.Remove(place.Place)) Save();
        }
    }

    private void DropIn(BaseHUDButton place)
    {
        m_Known.Add(place.Place);
        if (!place.Greeting.IsEmpty) m_Unread.Add(place.Place);
        Save();
        place.DropIn();
    }

    private static IEnumerable<HudPlace> Load(string key)
    {
        var names = SaveAndLoadProxy.Instance.Load(key).Split(' ');
        return Enum.GetValues<HudPlace>().Where(place => names.Contains($"{place}"));
    }

    private void Save()
    {
        SaveAndLoadProxy.Instance.Save(KNOWN, string.Join(' ', m_Known));
        SaveAndLoadProxy.Instance.Save(UNREAD, string.Join(' ', m_Unread));
    }
}
