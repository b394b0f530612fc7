using System.Collections;
using Quillfern.Engine;
using Quillfern.Game.Core.Storage;
using Quillfern.Game.Lobby.Hub;
using Quillfern.Game.Ui;

namespace Quillfern.Game.Hud.Places;

/// <summary>
/// The village grows before the player's eyes: what he hasn't had before comes when he looks at the lobby, one place after the other. On his
/// first evening all that there is stands there already.
/// </summary>
/// <param name="greet">Says a word about a place that has just come.</param>
internal sealed class NewPlaces(IReadOnlyList<BaseHUDButton> places, Action<PassingWords> greet) : Component, IUpdate
{
    private const string KNOWN = "knownPlaces";
    private const float BEFORE = 1, AFTER = 5;

    private readonly HashSet<HudPlace> m_Known = [];
    private bool m_IsBusy;

    /// <summary>The player sees it, and can read what is said of it.</summary>
    private static bool MayCome => PopupManager.Instance.IsQuiet && TalkCorner.IsFreeFor();

    /// <summary>As on the first evening, when all that there is stands there already.</summary>
    public static void Forget() => SaveAndLoadProxy.Instance.Delete(KNOWN);

    public void Update()
    {
        for (var i = 0; i < places.Count; i++)
            if (places[i] is { Active: true, IsStillToCome: false } place && !m_Known.Contains(place.Place)) place.IsStillToCome = true;
        if (m_IsBusy || !MayCome) return;
        for (var i = 0; i < places.Count; i++)
            if (places[i] is { Active: true, IsStillToCome: true } next)
            {
                Run(Bring(next));
                return;
            }
    }

    /// <summary>By now the features have hidden what he doesn't have yet.</summary>
    protected override void OnStart()
    {
        var store = SaveAndLoadProxy.Instance;
        if (store.HasKey(KNOWN))
            m_Known.UnionWith(Enum.GetValues<HudPlace>().Where(place => store.Load(KNOWN).Split(' ').Contains($"{place}")));
        else
            foreach (var place in places.Where(static place => place.Active)) Know(place);
    }

    private IEnumerator Bring(BaseHUDButton place)
    {
        m_IsBusy = true;
        yield return new Seconds(BEFORE);
        if (MayCome)
        {
            Know(place);
            place.DropIn();
            greet(new(place.Place, place.Greeting));
            yield return new Seconds(AFTER);
        }
        m_IsBusy = false;
    }

    private void Know(BaseHUDButton place)
    {
        m_Known.Add(place.Place);
        SaveAndLoadProxy.Instance.Save(KNOWN, string.Join(' ', m_Known));
    }
}
